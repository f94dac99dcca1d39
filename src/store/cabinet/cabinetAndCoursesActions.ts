import { createCourseActions } from '../intakes/courseActions';
import type { StoreContext } from '../storeContext';
import type { CabinetActions, CourseActions, ShoppingActions } from '../storeState';
import { createCabinetActions } from './cabinetActions';
import { createShoppingActions } from './shoppingActions';

/** What is taken, what is left of it at home, and what has to be bought. */
export function createCabinetAndCoursesActions(
  store: StoreContext,
): CourseActions & CabinetActions & ShoppingActions {
  return { ...createCourseActions(store), ...createCabinetActions(store), ...createShoppingActions(store) };
}

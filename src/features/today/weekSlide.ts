import { type GestureResponderHandlers, PanResponder } from 'react-native';
import { Easing, ReduceMotion, type SharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { addDays } from '@/core/dates';
import { followFinger, isWeekSwipe, slideDistances, turnOnRelease, type WeekDirection } from './weekSwipe';

/** Until the strip has been measured. */
const ASSUMED_WIDTH = 340;
/** Narrower is a strip that is not laid out yet. */
const LEAST_WIDTH = 100;
const NEW_WEEK_AFTER_MS = 135;

// The theme has decided about motion, by the setting of this moment.
const reduceMotion = ReduceMotion.Never;

/** What the strip shows now. The gesture outlives many drawings, so it asks for it at each step. */
export interface WeekSlideState {
  selectedDateIso: string;
  isStill: boolean;
  onSelectDate: (dateIso: string) => void;
}

export interface WeekSlide {
  panHandlers: GestureResponderHandlers;
  update: (state: WeekSlideState) => void;
  measure: (width: number) => void;
  /** Slides to the week before or after the selected date, or to that of the target. */
  shift: (direction: WeekDirection, target?: string) => void;
  /** True for the click with which a mouse ends a swipe. */
  endsSwipe: () => boolean;
  cancel: () => void;
}

/** Moves the week strip: a week slides out, and while nothing is to be seen the next one takes its place. */
export function createWeekSlide(offset: SharedValue<number>, opacity: SharedValue<number>): WeekSlide {
  let state: WeekSlideState = { selectedDateIso: '', isStill: true, onSelectDate: () => {} };
  let width = ASSUMED_WIDTH;
  let swiping = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const cancel = () => clearTimeout(timer);

  const shift = (direction: WeekDirection, target = addDays(state.selectedDateIso, 7 * direction)) => {
    cancel();
    if (state.isStill) {
      offset.set(0);
      opacity.set(1);
      state.onSelectDate(target);
      return;
    }
    const distance = slideDistances(width);
    offset.set(
      withTiming(-direction * distance.out, { duration: 145, easing: Easing.in(Easing.quad), reduceMotion }),
    );
    opacity.set(withTiming(0.14, { duration: 130, reduceMotion }));
    timer = setTimeout(() => {
      state.onSelectDate(target);
      offset.set(direction * distance.in);
      offset.set(withSpring(0, { damping: 20, stiffness: 260, mass: 0.72, reduceMotion }));
      opacity.set(withTiming(1, { duration: 185, easing: Easing.out(Easing.quad), reduceMotion }));
    }, NEW_WEEK_AFTER_MS);
  };

  const springBack = () => {
    offset.set(withSpring(0, { damping: 18, stiffness: 260, reduceMotion }));
    opacity.set(withTiming(1, { duration: 140, reduceMotion }));
  };

  const endSwipe = () => {
    // The click comes right after the release.
    setTimeout(() => {
      swiping = false;
    }, 0);
  };

  const { panHandlers } = PanResponder.create({
    onMoveShouldSetPanResponder: (_event, { dx, dy }) => isWeekSwipe(dx, dy),
    onPanResponderGrant: () => {
      swiping = true;
    },
    onPanResponderMove: (_event, { dx }) => {
      if (state.isStill) return;
      const followed = followFinger(dx, width);
      offset.set(followed.offset);
      opacity.set(followed.opacity);
    },
    onPanResponderRelease: (_event, { dx, vx }) => {
      endSwipe();
      const direction = turnOnRelease(dx, vx);
      if (direction) shift(direction);
      else springBack();
    },
    onPanResponderTerminate: () => {
      endSwipe();
      springBack();
    },
  });

  return {
    panHandlers,
    update: (next) => {
      state = next;
    },
    measure: (measured) => {
      if (measured > LEAST_WIDTH) width = measured;
    },
    shift,
    endsSwipe: () => swiping,
    cancel,
  };
}

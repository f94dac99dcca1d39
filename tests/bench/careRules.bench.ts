/*
 * Measures three care rules on one large generated family: planning slots, summing up a day and
 * judging stock. Each prepare returns the function to be run, and what it builds beforehand is not
 * repeated by that function.
 */
import { addDays } from '@/core/dates';
import { isCabinetMedicineLowStock } from '@/domain/cabinet/links';
import { calculateDayProgress } from '@/domain/intakes/dayProgress';
import { deterministicSlotId, generateSlotsForDate } from '@/domain/schedule/slots';
import { createLargeFamily, LARGE_FAMILY_NOW } from '../fixtures/largeFamily';
import { bench } from './measure';

/**
 * A fixed day, given to the fixture and the rules alike, keeps the work the same on every date.
 */
const TODAY = '2025-07-01';
const family = createLargeFamily({ todayIso: TODAY });
const { medications: courses, cabinetMedicines: medicines, intakeSlots: slots } = family;

bench('Care rules', [
  {
    name: 'plan eight days of all courses',
    prepare: () => {
      const dates = Array.from({ length: 8 }, (_, ahead) => addDays(TODAY, ahead));
      const taken = slots.filter((slot) => slot.status === 'TAKEN');
      // Grouped beforehand, so that a run holds the planning and not this search through all slots
      // for each course.
      const takenByCourse = new Map(
        courses.map(({ id }) => [id, taken.filter((slot) => slot.medicationId === id)]),
      );
      return () =>
        courses.map((course) =>
          dates.map((dateIso) =>
            generateSlotsForDate(
              course,
              dateIso,
              TODAY,
              LARGE_FAMILY_NOW,
              (time) => deterministicSlotId(course.id, dateIso, time),
              takenByCourse.get(course.id),
            ),
          ),
        );
    },
  },
  {
    name: 'find and sum up the intakes of a day',
    prepare: () => () => {
      // The filter and the map belong to the run, as finding the day's intakes is part of what is
      // measured.
      const ofToday = slots.filter((slot) => slot.dateIso === TODAY);
      const coursesById = new Map(courses.map((course) => [course.id, course]));
      return calculateDayProgress(ofToday, coursesById, LARGE_FAMILY_NOW, TODAY, TODAY);
    },
  },
  {
    name: 'judge the stock of the whole cabinet',
    prepare: () => () =>
      medicines.map((medicine) =>
        isCabinetMedicineLowStock(medicine, courses, family.familySettings, family.members),
      ),
  },
]);

import { Animated, Easing, type GestureResponderHandlers, PanResponder, type ViewStyle } from 'react-native';
import { addDays } from '@/core/dates';
import { hasNativeDriver } from '@/platform/animation';
import { followFinger, isWeekSwipe, slideDistances, turnOnRelease, type WeekDirection } from './weekSwipe';

/** Until the strip has been measured. */
const ASSUMED_WIDTH = 340;
/** Narrower is a strip that is not laid out yet. */
const LEAST_WIDTH = 100;
const NEW_WEEK_AFTER_MS = 135;

function glide(value: Animated.Value, toValue: number, duration: number, easing = Easing.inOut(Easing.quad)) {
  Animated.timing(value, { toValue, duration, easing, useNativeDriver: hasNativeDriver }).start();
}

function springToRest(value: Animated.Value, spring: { damping: number; stiffness: number; mass?: number }) {
  Animated.spring(value, { toValue: 0, ...spring, useNativeDriver: hasNativeDriver }).start();
}

/** What the strip shows now. The gesture outlives many drawings, so it asks for it at each step. */
export interface WeekSlideState {
  selectedDateIso: string;
  isStill: boolean;
  onSelectDate: (dateIso: string) => void;
}

export interface WeekSlide {
  /** For the `Animated.View` around the days. */
  style: Animated.WithAnimatedObject<ViewStyle>;
  panHandlers: GestureResponderHandlers;
  update: (state: WeekSlideState) => void;
  measure: (width: number) => void;
  /** Slides to the week before or after the selected date, or to that of the target. */
  shift: (direction: WeekDirection, target?: string) => void;
  /** True for the click with which a mouse ends a swipe. */
  endsSwipe: () => boolean;
  cancel: () => void;
}

/**
 * Moves the week strip: a week slides out, and while nothing is to be seen the next one takes its place. It does so
 * with React Native's own `Animated`: the strip is in the app's first picture, which would wait for Reanimated to load.
 */
export function createWeekSlide(): WeekSlide {
  const weekTranslateX = new Animated.Value(0);
  const weekOpacity = new Animated.Value(1);
  let state: WeekSlideState = { selectedDateIso: '', isStill: true, onSelectDate: () => {} };
  let width = ASSUMED_WIDTH;
  let swiping = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const cancel = () => clearTimeout(timer);

  const shift = (direction: WeekDirection, target = addDays(state.selectedDateIso, 7 * direction)) => {
    cancel();
    if (state.isStill) {
      weekTranslateX.setValue(0);
      weekOpacity.setValue(1);
      state.onSelectDate(target);
      return;
    }
    const distance = slideDistances(width);
    glide(weekTranslateX, -direction * distance.out, 145, Easing.in(Easing.quad));
    glide(weekOpacity, 0.14, 130);
    timer = setTimeout(() => {
      state.onSelectDate(target);
      weekTranslateX.setValue(direction * distance.in);
      springToRest(weekTranslateX, { damping: 20, stiffness: 260, mass: 0.72 });
      glide(weekOpacity, 1, 185, Easing.out(Easing.quad));
    }, NEW_WEEK_AFTER_MS);
  };

  const springBack = () => {
    springToRest(weekTranslateX, { damping: 18, stiffness: 260 });
    glide(weekOpacity, 1, 140);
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
      weekTranslateX.setValue(followed.offset);
      weekOpacity.setValue(followed.opacity);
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
    style: { opacity: weekOpacity, transform: [{ translateX: weekTranslateX }] },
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

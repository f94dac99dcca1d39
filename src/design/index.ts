// The one entry through which screens reach the design system and the shared components. Modules of design, components
// and shell import one another directly: through this file they would import themselves.

export { AchievementMedallion } from '@/components/achievements/AchievementMedallion';
export { AchievementUnlockModal } from '@/components/achievements/AchievementUnlockModal';
export { MedicationCard } from '@/components/cabinet/MedicationCard';
export { Badge } from '@/components/controls/Badge';
export { Button } from '@/components/controls/Button';
export { Checkbox } from '@/components/controls/Checkbox';
export { Chip } from '@/components/controls/Chip';
export { IconButton } from '@/components/controls/IconButton';
export { useKeyboardFormContext } from '@/components/controls/keyboardFormContext';
export { MarqueeText } from '@/components/controls/MarqueeText';
export { ProgressBar } from '@/components/controls/ProgressBar';
export { RadioButton } from '@/components/controls/RadioButton';
export { Skeleton } from '@/components/controls/Skeleton';
export { stylesShared } from '@/components/controls/stylesShared';
export { TextInputField } from '@/components/controls/TextInputField';
export { ToggleSwitch } from '@/components/controls/ToggleSwitch';
export { TooltipHint } from '@/components/controls/TooltipHint';
export { FeedbackFabOverlay } from '@/components/feedback/FeedbackFabOverlay';
export { DatePickerField } from '@/components/forms/DatePickerField';
export { KeyboardAwareFormScroll } from '@/components/forms/KeyboardAwareFormScroll';
export { TimePickerField } from '@/components/forms/TimePickerField';
export { useKeyboardHeight } from '@/components/forms/useKeyboardHeight';
export { DoseSelector } from '@/components/intake/DoseSelector';
export { IntakeActionButton } from '@/components/intake/IntakeActionButton';
export { IntakeStatusBadge } from '@/components/intake/IntakeStatusBadge';
export { MedicationFormTile } from '@/components/intake/MedicationFormTile';
export { medicationFormToIcon } from '@/components/intake/medicationFormToIcon';
export { ScheduleItemCard } from '@/components/intake/ScheduleItemCard';
export { TimelineSectionHeader } from '@/components/intake/TimelineSectionHeader';
export { Banner } from '@/components/layout/Banner';
export { BottomSheet } from '@/components/layout/BottomSheet';
export { Card } from '@/components/layout/Card';
export { ConfirmDialog } from '@/components/layout/ConfirmDialog';
export { EmptyState } from '@/components/layout/EmptyState';
export { ErrorState } from '@/components/layout/ErrorState';
export { OfflineBanner } from '@/components/layout/OfflineBanner';
export { ScreenHeader } from '@/components/layout/ScreenHeader';
export { SegmentedTabs } from '@/components/layout/SegmentedTabs';
export { ToastSnackbar } from '@/components/layout/ToastSnackbar';
export { LiveIntakeBannerOverlay } from '@/components/liveBanner/LiveIntakeBannerOverlay';
export { Avatar } from '@/components/members/Avatar';
export { FamilyMemberCard } from '@/components/members/FamilyMemberCard';
export { SettingsCollapsibleRow } from '@/components/settings/SettingsCollapsibleRow';
export { SettingsDropdownRow } from '@/components/settings/SettingsDropdownRow';
export { SettingsGroup } from '@/components/settings/SettingsGroup';
export { SettingsGroupLabel } from '@/components/settings/SettingsGroupLabel';
export { SettingsIconTile } from '@/components/settings/SettingsIconTile';
export { SettingsRow } from '@/components/settings/SettingsRow';
export { SettingsToggleRow } from '@/components/settings/SettingsToggleRow';
export { ReleaseChangelogCard } from '@/components/updates/ReleaseChangelogCard';
export { AdaptiveAppShell } from '@/shell/navigation/AdaptiveAppShell';
export { InAppUpdateOverlay } from '@/shell/overlays/InAppUpdateOverlay';
export { AmbientCanvas } from './AmbientCanvas';
export { type AvatarImage, BUNDLED_AVATARS, normalizeAvatarDataUri } from './avatars/avatarImages';
export { resolveCareEventIcon, resolveFamilyGroupIcon } from './avatars/familyIcons';
export {
  getAvatarCategoryLabel,
  isCatMember,
  resolveAccountAvatarSource,
  resolveMemberAvatarSource,
} from './avatars/memberAvatars';
export {
  getLocalizedPetSpeciesOptions,
  getPetSpeciesLabel,
  getPetSpeciesShortLabel,
  PET_SPECIES_OPTIONS,
  type PetSpeciesOption,
  resolvePetSpeciesIcon,
} from './avatars/petSpecies';
export { GlassSurface } from './GlassSurface';
export { AnimatedTakenCheckmark } from './gamification/AnimatedTakenCheckmark';
export { InteractiveCatAvatar } from './gamification/InteractiveCatAvatar';
export { PetPortraitAvatar } from './gamification/PetPortraitAvatar';
export { VkIdBrandLogo, YandexIdBrandLogo } from './icons/brandLogos';
export {
  ALL_KALVIO_ICONS,
  getKalvioPngAsset,
  KALVIO_ICON_REGISTRY,
  KALVIO_PNG_ASSETS,
  KalvioIcon,
} from './icons/KalvioIcon';
export { darkPalette, getMedicationFormColors, lightPalette, type Palette } from './palettes';
export {
  KalvioThemeProvider,
  type Theme,
  type ThemePreference,
  useBreakpoint,
  useTheme,
  useThemedStyles,
} from './theme';
export {
  breakpoints,
  componentSizes,
  darkElevation,
  elevation,
  iconSizes,
  motion,
  opacity,
  radius,
  spacing,
  typography,
  zIndex,
} from './tokens';

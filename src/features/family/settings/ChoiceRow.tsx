/*
 * Adapts a setting with typed values to a dropdown that works with string keys, and opens, closes
 * and locks it through the shared view.
 */
import { SettingsDropdownRow } from '@/design';
import type { FamilySettingsView } from './useFamilySettings';

interface ChoiceRowProps<Value extends string | number> {
  view: FamilySettingsView;
  /** Tells the rows of the screen apart. */
  name: string;
  icon: string;
  title: string;
  subtitle?: string;
  value: Value;
  options: readonly { value: Value; label: string; hint?: string }[];
  onChoose: (value: Value) => void;
  isLast?: boolean;
}

/** One setting with a few choices, which are the organizer's. */
export function ChoiceRow<Value extends string | number>({
  view,
  name,
  icon,
  title,
  subtitle,
  value,
  options,
  onChoose,
  isLast,
}: ChoiceRowProps<Value>) {
  // Finds the option by its key and passes on its original value, so '30' comes back as the number
  // 30. An unknown key only closes the row. Two options must not read the same as strings.
  const choose = (key: string) => {
    const chosen = options.find((option) => String(option.value) === key);
    if (chosen) onChoose(chosen.value);
    view.closeRow();
  };
  return (
    <SettingsDropdownRow
      {...view.rowOf(name)}
      icon={icon}
      title={title}
      subtitle={subtitle}
      value={String(value)}
      options={options.map((option) => ({ ...option, key: String(option.value) }))}
      onSelect={choose}
      disabled={!view.isViewerOrganizer}
      isLast={isLast}
      testID={`family-${name}`}
    />
  );
}

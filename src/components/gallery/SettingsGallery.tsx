import { useState } from 'react';
import { Badge } from '../controls/Badge';
import { Button } from '../controls/Button';
import { TimePickerField } from '../forms/TimePickerField';
import { SettingsCollapsibleRow } from '../settings/SettingsCollapsibleRow';
import { SettingsDropdownRow } from '../settings/SettingsDropdownRow';
import { SettingsGroup } from '../settings/SettingsGroup';
import { SettingsRow, type SettingsValueTone } from '../settings/SettingsRow';
import { SettingsToggleRow } from '../settings/SettingsToggleRow';
import { GallerySection } from './GallerySection';
import { longName, longSentence } from './samples';

const valueTones: SettingsValueTone[] = ['muted', 'primary', 'success', 'warning', 'error'];
const themes = [
  { key: 'SYSTEM', label: 'Как в системе', icon: 'nav-settings', hint: longSentence },
  { key: 'LIGHT', label: 'Светлая' },
  { key: 'DARK', label: 'Тёмная' },
];
const ignore = () => {};

export function SettingsGallery() {
  const [open, setOpen] = useState<string | null>('theme');
  const [theme, setTheme] = useState('LIGHT');
  const [on, setOn] = useState(true);
  const toggle = (row: string) => () => setOpen(open === row ? null : row);
  return (
    <GallerySection title="Settings rows">
      <SettingsGroup title="Внешний вид" trailing={<Badge label="3" tone="primary" />}>
        <SettingsRow icon="nav-settings" title="Язык" rightValue="Қазақша" onPress={ignore} />
        <SettingsRow
          icon="nav-notifications"
          iconTone="warning"
          title={longName}
          subtitle={longSentence}
          badgeLabel="Новое"
          badgeTone="info"
          rightValue="Включено"
          rightValueTone="success"
          onPress={ignore}
        />
        <SettingsDropdownRow
          icon="sys-help"
          title="Тема"
          subtitle={longSentence}
          value={theme}
          options={themes}
          expanded={open === 'theme'}
          onToggle={toggle('theme')}
          onSelect={setTheme}
          testID="gallery-theme"
        />
        <SettingsDropdownRow
          icon="sys-help"
          title="Недоступно"
          value="DARK"
          options={themes}
          expanded
          disabled
          onToggle={ignore}
          onSelect={ignore}
        />
        <SettingsToggleRow icon="nav-notifications" label="Звук" value={on} onValueChange={setOn}>
          <TimePickerField label="Тихие часы" value="22:00" onChange={ignore} />
        </SettingsToggleRow>
        <SettingsCollapsibleRow
          icon="sys-calendar"
          iconTone="primary"
          title="Календарь"
          subtitle={longSentence}
          valueLabel="Все члены семьи"
          badgeLabel="2"
          expanded={open === 'calendar'}
          onToggle={toggle('calendar')}
        >
          <Button label="Обновить" variant="tonal" onPress={ignore} />
        </SettingsCollapsibleRow>
        <SettingsCollapsibleRow
          icon="sys-security"
          iconTone="error"
          title="Безопасность"
          expanded={open === 'security'}
          onToggle={toggle('security')}
          rightExtra={<Button label="Тест" size="sm" variant="outline" onPress={ignore} />}
          isLast
        />
      </SettingsGroup>
      <SettingsGroup>
        {valueTones.map((tone) => (
          <SettingsRow
            key={tone}
            title={tone}
            rightValue={tone}
            rightValueTone={tone}
            isLast={tone === valueTones.at(-1)}
          />
        ))}
      </SettingsGroup>
    </GallerySection>
  );
}

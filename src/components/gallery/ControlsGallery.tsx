import { useState } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/design/theme';
import { Badge, type BadgeTone } from '../controls/Badge';
import { Button } from '../controls/Button';
import type { ButtonVariant } from '../controls/buttonLook';
import { Checkbox } from '../controls/Checkbox';
import { Chip } from '../controls/Chip';
import { IconButton } from '../controls/IconButton';
import { MarqueeText } from '../controls/MarqueeText';
import { ProgressBar } from '../controls/ProgressBar';
import { RadioButton } from '../controls/RadioButton';
import { Skeleton } from '../controls/Skeleton';
import { TextInputField } from '../controls/TextInputField';
import { ToggleSwitch } from '../controls/ToggleSwitch';
import { TooltipHint } from '../controls/TooltipHint';
import { Avatar } from '../members/Avatar';
import { GallerySection } from './GallerySection';
import { longName, longSentence } from './samples';

const variants: ButtonVariant[] = ['primary', 'secondary', 'tonal', 'outline', 'ghost', 'danger'];
const badgeTones: BadgeTone[] = ['neutral', 'primary', 'secondary', 'success', 'warning', 'error', 'info'];
const ignore = () => {};

export function ControlsGallery() {
  const { colors } = useTheme().theme;
  const [on, setOn] = useState(true);
  const [text, setText] = useState('');
  return (
    <>
      <GallerySection title="Button" inRow>
        {variants.map((variant) => (
          <Button key={variant} variant={variant} label={variant} icon="sys-add" onPress={ignore} />
        ))}
        {variants.map((variant) => (
          <Button key={variant} variant={variant} label={variant} disabled onPress={ignore} />
        ))}
        <Button label="Сохраняем…" loading onPress={ignore} />
        <Button label={longName} size="lg" fullWidth trailingIcon="sys-chevron-right" onPress={ignore} />
      </GallerySection>
      <GallerySection title="IconButton" inRow>
        <IconButton icon="sys-close" accessibilityLabel="ghost" onPress={ignore} />
        <IconButton icon="sys-add" accessibilityLabel="primary" variant="primary" onPress={ignore} />
        <IconButton icon="nav-notifications" accessibilityLabel="tonal" variant="tonal" onPress={ignore} />
        <IconButton icon="nav-notifications" accessibilityLabel="active" active onPress={ignore} />
        <IconButton icon="sys-add" accessibilityLabel="disabled" variant="tonal" disabled onPress={ignore} />
      </GallerySection>
      <GallerySection title="TextInputField">
        <TextInputField label="Имя" hint="Как в паспорте" value={text} onChangeText={setText} />
        <TextInputField label="Поиск" leadingIcon="sys-search" placeholder={longName} />
        <TextInputField label="Почта" defaultValue="anna@" error="Проверьте адрес" />
      </GallerySection>
      <GallerySection title="Chip" inRow>
        <Chip label="Все" selected={on} onPress={() => setOn(!on)} />
        <Chip label="Капли" icon="form-drops" selected onPress={ignore} />
        <Chip label="Анна" leading={<Avatar name="Анна" size={32} />} onPress={ignore} />
        <Chip
          accessibilityLabel="Миша"
          leading={<Avatar name="Миша" size={32} />}
          selected
          onPress={ignore}
        />
        <Chip label={longName} onPress={ignore} />
      </GallerySection>
      <GallerySection title="Checkbox, RadioButton, ToggleSwitch">
        <Checkbox label={longSentence} checked={on} onToggle={setOn} subtitle="152-ФЗ" />
        <RadioButton label="Каждый день" icon="sched-prn" selected={on} onSelect={() => setOn(true)} />
        <RadioButton label="По дням недели" selected={!on} onSelect={() => setOn(false)} />
        <ToggleSwitch label="Звук" subtitle={longSentence} value={on} onValueChange={setOn} />
        <ToggleSwitch label="Звук" value={on} disabled onValueChange={setOn} />
      </GallerySection>
      <GallerySection title="Badge" inRow>
        {badgeTones.map((tone) => (
          <Badge key={tone} tone={tone} label={tone} icon="status-scheduled" />
        ))}
        <Badge label={longName} />
      </GallerySection>
      <GallerySection title="ProgressBar, Skeleton, TooltipHint, MarqueeText">
        <ProgressBar label="Stock" progress={0.7} />
        <ProgressBar label="Stock" progress={0.4} tone="success" />
        <ProgressBar label="Stock" progress={0.2} tone="warning" />
        <ProgressBar label="Stock" progress={0.05} tone="error" />
        <Skeleton />
        <TooltipHint text={longSentence} />
        <View style={{ maxWidth: 240 }}>
          <MarqueeText text={longName} style={{ color: colors.onSurface }} />
        </View>
      </GallerySection>
    </>
  );
}

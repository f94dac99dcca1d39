import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTheme } from '@/design/theme';
import { Button } from '../controls/Button';
import { IconButton } from '../controls/IconButton';
import { TextInputField } from '../controls/TextInputField';
import { DatePickerField } from '../forms/DatePickerField';
import { TimePickerField } from '../forms/TimePickerField';
import { Banner, type BannerTone } from '../layout/Banner';
import { BottomSheet } from '../layout/BottomSheet';
import { Card, type CardTone } from '../layout/Card';
import { ConfirmDialog } from '../layout/ConfirmDialog';
import { EmptyState } from '../layout/EmptyState';
import { ErrorState } from '../layout/ErrorState';
import { OfflineBanner } from '../layout/OfflineBanner';
import { ScreenHeader } from '../layout/ScreenHeader';
import { SegmentedTabs } from '../layout/SegmentedTabs';
import { ToastSnackbar } from '../layout/ToastSnackbar';
import { GallerySection } from './GallerySection';
import { longName, longSentence } from './samples';

const cardTones: CardTone[] = [
  'lowest',
  'low',
  'glass',
  'hero3d',
  'container',
  'primarySoft',
  'primaryContainer',
];
const bannerTones: BannerTone[] = ['info', 'warning', 'error', 'success'];
const tabs = [
  { key: 'barcode', label: 'Штрих-код', icon: 'sys-scan-code' },
  { key: 'photo', label: 'Фото упаковки' },
  { key: 'search', label: 'Поиск' },
];
const ignore = () => {};

export function LayoutGallery() {
  const { colors, typography } = useTheme().theme;
  const [tab, setTab] = useState('barcode');
  return (
    <>
      <GallerySection title="Card">
        {cardTones.map((tone) => (
          <Card key={tone} tone={tone}>
            <Text
              style={[
                typography.bodyMd,
                { color: tone === 'primaryContainer' ? colors.onPrimaryContainer : colors.onSurface },
              ]}
            >
              {tone}
            </Text>
          </Card>
        ))}
      </GallerySection>
      <GallerySection title="Banner, OfflineBanner">
        {bannerTones.map((tone) => (
          <Banner key={tone} tone={tone} title={tone} message={longSentence} />
        ))}
        <OfflineBanner pendingCount={3} onRetry={ignore} />
        <OfflineBanner pendingCount={0} />
      </GallerySection>
      <GallerySection title="EmptyState, ErrorState">
        <EmptyState
          icon="nav-medications"
          title="В аптечке пусто"
          description={longSentence}
          actionLabel="Добавить препарат"
          onAction={ignore}
        />
        <ErrorState message={longSentence} onRetry={ignore} />
      </GallerySection>
      <GallerySection title="ScreenHeader">
        <ScreenHeader title="Аптечка" />
        <ScreenHeader
          title={longName}
          subtitle={longSentence}
          onBack={ignore}
          rightAction={<IconButton icon="sys-add" accessibilityLabel="Добавить" onPress={ignore} />}
        />
      </GallerySection>
      <GallerySection title="SegmentedTabs">
        <SegmentedTabs items={tabs} activeKey={tab} onSelect={setTab} />
      </GallerySection>
      <PickerSamples />
      <DialogSamples />
    </>
  );
}

function PickerSamples() {
  const [date, setDate] = useState('2026-03-05');
  const [time, setTime] = useState('08:30');
  return (
    <GallerySection title="DatePickerField, TimePickerField">
      <DatePickerField label="Начало курса" value={date} onChange={setDate} optional />
      <DatePickerField label="Годен до" value="" onChange={ignore} error="Выберите дату" />
      <View style={{ flexDirection: 'row', gap: 8 }}>
        <TimePickerField label="Утро" value={time} onChange={setTime} containerStyle={{ flex: 1 }} />
        <TimePickerField label="Вечер" value="" onChange={ignore} containerStyle={{ flex: 1 }} />
      </View>
    </GallerySection>
  );
}

function DialogSamples() {
  const [open, setOpen] = useState<'short sheet' | 'long sheet' | 'question' | 'danger' | null>(null);
  const [toast, setToast] = useState(false);
  const close = () => setOpen(null);
  return (
    <GallerySection title="BottomSheet, ConfirmDialog, ToastSnackbar" inRow>
      <Button label="Short sheet" onPress={() => setOpen('short sheet')} />
      <Button label="Long sheet" onPress={() => setOpen('long sheet')} />
      <Button label="Question" onPress={() => setOpen('question')} />
      <Button label="Danger" variant="danger" onPress={() => setOpen('danger')} />
      <Button label="Toast" variant="tonal" onPress={() => setToast(!toast)} />
      <BottomSheet visible={open === 'short sheet'} title="Фильтр" onClose={close}>
        <TextInputField label="Имя" />
        <Button label="Удалить…" variant="danger" onPress={() => setOpen('danger')} />
      </BottomSheet>
      <BottomSheet visible={open === 'long sheet'} title={longName} onClose={close}>
        {Array.from({ length: 12 }, (_, index) => (
          <Card key={longSentence + String(index)} tone="low">
            <TextInputField label={`${index + 1}`} placeholder={longSentence} />
          </Card>
        ))}
      </BottomSheet>
      <ConfirmDialog
        visible={open === 'question'}
        title="Завершить курс?"
        message={longSentence}
        onConfirm={close}
        onCancel={close}
      />
      <ConfirmDialog
        visible={open === 'danger'}
        danger
        title={longName}
        message={longSentence}
        confirmLabel="Удалить вместе с историей"
        onConfirm={close}
        onCancel={close}
      />
      {toast && (
        <View style={{ width: '100%', height: 240 }}>
          <ToastSnackbar message={longSentence} actionLabel="Отменить" onAction={() => setToast(false)} />
        </View>
      )}
    </GallerySection>
  );
}

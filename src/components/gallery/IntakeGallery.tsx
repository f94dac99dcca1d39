import { useState } from 'react';
import { View } from 'react-native';
import { resolveMemberAvatarSource } from '@/design/avatars/memberAvatars';
import { doseRule } from '@/domain/intakes/typedFigures';
import { ACHIEVEMENT_DEFINITIONS } from '@/domain/members/achievements';
import { MEDICATION_FORMS } from '@/domain/records/enumerations';
import { AchievementMedallion } from '../achievements/AchievementMedallion';
import { AchievementUnlockModal } from '../achievements/AchievementUnlockModal';
import { MedicationCard } from '../cabinet/MedicationCard';
import { Button } from '../controls/Button';
import { FeedbackFabOverlay } from '../feedback/FeedbackFabOverlay';
import { DoseSelector } from '../intake/DoseSelector';
import { IntakeActionButton } from '../intake/IntakeActionButton';
import { IntakeStatusBadge } from '../intake/IntakeStatusBadge';
import type { IntakeActionKind } from '../intake/intakeActionLook';
import { MedicationFormTile } from '../intake/MedicationFormTile';
import { ScheduleItemCard } from '../intake/ScheduleItemCard';
import { TimelineSectionHeader } from '../intake/TimelineSectionHeader';
import { LiveIntakeBannerOverlay } from '../liveBanner/LiveIntakeBannerOverlay';
import { Avatar } from '../members/Avatar';
import { FamilyMemberCard } from '../members/FamilyMemberCard';
import { ClinicalSafetyCard } from '../safety/ClinicalSafetyCard';
import { GallerySection } from './GallerySection';
import { alerts, dueIntake, longName, longSentence } from './samples';

const statuses = ['UPCOMING', 'DUE', 'SNOOZED', 'MISSED', 'TAKEN', 'PRN'];
const actionKinds: IntakeActionKind[] = ['take', 'snooze', 'remind', 'details', 'undo', 'skip'];
const cat = resolveMemberAvatarSource({ name: 'Барсик', role: 'PET_NO_DEVICE', petMeta: { species: 'cat' } });
const ignore = () => {};

export function IntakeGallery() {
  const [dose, setDose] = useState<{ value: number; typed: string | null }>({ value: 1.5, typed: null });
  return (
    <>
      <GallerySection title="ScheduleItemCard">
        <TimelineSectionHeader title="Утро" icon="status-scheduled" countLabel="2 из 6" />
        {statuses.map((status) => (
          <ScheduleItemCard
            key={status}
            status={status}
            timeLabel="08:30"
            takenAtTime="08:41"
            medicationName={status === 'DUE' ? longName : 'Магний'}
            doseLabel="1,5 таблетки"
            mealLabel="после еды"
            courseMeta="до 05.03.2026"
            memberName="Анна-Мария"
            form="TABLET"
            isPrivate={status === 'DUE'}
            highlighted={status === 'SNOOZED'}
            warningText={status === 'UPCOMING' ? longSentence : undefined}
            onPress={ignore}
            onMarkTaken={ignore}
            onReschedule={ignore}
            onSkip={ignore}
            onRemind={ignore}
            onUndo={ignore}
          />
        ))}
        <ScheduleItemCard
          status="UPCOMING"
          timeLabel="21:00"
          medicationName="Капли"
          memberName="Барсик"
          memberAvatarSource={cat}
          memberDisplayMode="AVATAR_ONLY"
          dependentLabel="питомец"
          markActionLabel="Дали Барсику"
          isPet
          form="DROPS"
          onPress={ignore}
          onMarkTaken={ignore}
        />
      </GallerySection>
      <GallerySection title="IntakeActionButton" inRow>
        {actionKinds.map((kind) => (
          <IntakeActionButton key={kind} kind={kind} about="Paracetamol" />
        ))}
        {actionKinds.map((kind) => (
          <IntakeActionButton key={kind} kind={kind} about="Paracetamol" disabled />
        ))}
        <View
          style={{
            flexDirection: 'row',
            flexWrap: 'wrap',
            maxWidth: '100%',
            gap: 10,
            padding: 16,
            borderRadius: 20,
            backgroundColor: '#006262',
          }}
        >
          {actionKinds.map((kind) => (
            <IntakeActionButton key={kind} kind={kind} about="Paracetamol" surface="hero" />
          ))}
        </View>
      </GallerySection>
      <GallerySection title="IntakeStatusBadge, MedicationFormTile, Avatar" inRow>
        {[...statuses, 'SKIPPED'].map((status) => (
          <IntakeStatusBadge key={status} status={status} />
        ))}
        {MEDICATION_FORMS.map((form) => (
          <MedicationFormTile key={form} form={form} />
        ))}
        <Avatar name="Анна Берг" />
        <Avatar name="Барсик" isPet />
        <Avatar name="Барсик" source={cat} size={52} />
        <Avatar name="Миша" size={22} bordered={false} />
      </GallerySection>
      <GallerySection title="DoseSelector">
        <DoseSelector
          {...dose}
          unit="таблетки"
          rule={doseRule('TABLET')}
          presets={[0.5, 1, 1.5, 2]}
          onChange={(value, typed) => setDose({ value, typed })}
        />
      </GallerySection>
      <GallerySection title="MedicationCard, FamilyMemberCard">
        <MedicationCard
          name={longName}
          form="CAPSULE"
          remainingLabel="4 из 30"
          progress={0.13}
          forecastLabel="хватит на 2 дня"
          expiryLabel="до 07.2026"
          warningTone="warning"
          storageFridge
          batchCount={2}
        />
        <FamilyMemberCard
          name="Анна-Мария Берг"
          roleLabel="Взрослый"
          subtitle="3 курса"
          badgeLabel="Организатор"
        />
      </GallerySection>
      <GallerySection title="ClinicalSafetyCard">
        <ClinicalSafetyCard alerts={[alerts.high, alerts.info]} showMemberName collapsible />
        <ClinicalSafetyCard alerts={[alerts.moderate]} compact />
        <ClinicalSafetyCard alerts={[alerts.info]} collapsible defaultExpanded={false} />
      </GallerySection>
      <GallerySection title="AchievementMedallion">
        {ACHIEVEMENT_DEFINITIONS.map((definition, index) => (
          <AchievementMedallion key={definition.id} definition={definition} unlocked={index === 0} />
        ))}
      </GallerySection>
      <OverlaySamples />
    </>
  );
}

function OverlaySamples() {
  const [open, setOpen] = useState<'banner' | 'test banner' | 'achievement' | 'feedback' | null>(null);
  const close = () => setOpen(null);
  return (
    <GallerySection title="LiveIntakeBannerOverlay, AchievementUnlockModal, FeedbackFabOverlay" inRow>
      <Button label="Banner" onPress={() => setOpen('banner')} />
      <Button label="Test banner" onPress={() => setOpen('test banner')} />
      <Button label="Achievement" onPress={() => setOpen('achievement')} />
      <LiveIntakeBannerOverlay
        payload={open?.endsWith('banner') ? { ...dueIntake, isTest: open === 'test banner' } : null}
        onMarkTaken={close}
        onSnooze={close}
        onOpenDetails={close}
        onDismiss={close}
      />
      <AchievementUnlockModal
        achievementId={open === 'achievement' ? ACHIEVEMENT_DEFINITIONS[0].id : null}
        onClose={close}
      />
      <View style={{ width: '100%', height: 160 }}>
        <FeedbackFabOverlay
          buttonVisible
          open={open === 'feedback'}
          onOpenChange={(isOpen) => setOpen(isOpen ? 'feedback' : null)}
          writerId={null}
          onSend={async () => ({ ok: true, data: null, status: 200 })}
          onToast={ignore}
        />
      </View>
    </GallerySection>
  );
}

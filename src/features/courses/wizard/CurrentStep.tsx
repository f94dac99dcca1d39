/*
 * Turns the wizard's current step key into one step component and connects that component to the
 * wizard object. Data goes down as props, taken from wizard.form, wizard.values and a few members
 * of the wizard itself. Input comes back up in two ways: through a handler made by set for a
 * single form field, or through a wizard method. No state is kept here, so what a step shows
 * changes only when new props or store data arrive.
 */
import type { ReactNode } from 'react';
import { useKalvioStore } from '@/store/useKalvioStore';
import { CycleStep } from './steps/CycleStep';
import { DurationStep } from './steps/DurationStep';
import { FormAndUnitStep } from './steps/FormAndUnitStep';
import { LengthCard } from './steps/LengthCard';
import { MedicationSourceStep } from './steps/MedicationSourceStep';
import { ReviewStep } from './steps/ReviewStep';
import { ScheduleModeStep } from './steps/ScheduleModeStep';
import { StockStep } from './steps/StockStep';
import { TimesAndDoseStep } from './steps/TimesAndDoseStep';
import { TitrationStepEditor } from './steps/TitrationStepEditor';
import { WhoAndPrivacyStep } from './steps/WhoAndPrivacyStep';
import type { CourseWizard } from './useCourseWizard';

interface CurrentStepProps {
  wizard: CourseWizard;
  summaryElement: ReactNode;
}

/** Gives each step what it shows, and carries out what it reports. */
export function CurrentStep({ wizard, summaryElement }: CurrentStepProps) {
  // Only the 'who' step uses this, but a hook may not be called inside a case: the order of hooks
  // has to be the same for every step.
  const memberNameDisplayMode = useKalvioStore((state) => state.snapshot.memberNameDisplayMode);
  // set takes a field name and gives back the handler for it, so set('packSize') below is a call
  // made while rendering, not the handler itself.
  const { form, values, set } = wizard;
  // There is no default case. A new step key needs its own case here, or the function ends without
  // a result and the step stays blank.
  switch (form.stepKey) {
    case 'who':
      return (
        <WhoAndPrivacyStep
          {...values}
          activeMembers={wizard.activeMembers}
          memberId={form.memberId}
          memberNameDisplayMode={memberNameDisplayMode}
          onSelectMember={wizard.selectMember}
          onSelectVisibility={wizard.selectVisibility}
        />
      );
    case 'med':
      return (
        <MedicationSourceStep
          {...values}
          fromScan={wizard.fromScan}
          cabinetMedicineId={form.cabinetMedicineId}
          name={form.name}
          safetyAlerts={wizard.safetyAlerts}
          onChangeName={wizard.changeName}
          onApplyCabinet={wizard.applyCabinetMedicine}
          onOpenScanner={wizard.openScanner}
          onSelectNewMedicine={wizard.selectNewMedicine}
        />
      );
    // The fields are passed one by one because "form" has two meanings here: the wizard's whole
    // form, and its field for the medicine's form, hence form.form.
    case 'form':
      return (
        <FormAndUnitStep
          form={form.form}
          doseUnit={form.doseUnit}
          doseAmount={form.doseAmount}
          allowedUnits={values.allowedUnits}
          showAllForms={wizard.showAllForms}
          onToggleShowAllForms={wizard.toggleShowAllForms}
          onSelectForm={wizard.handleSelectForm}
          onSelectUnit={wizard.handleSelectUnit}
        />
      );
    case 'schedule':
      return (
        <ScheduleModeStep
          {...form}
          onSelectScheduleMode={wizard.handleSelectScheduleMode}
          onToggleWeekday={wizard.toggleWeekday}
          onSetDaysOfWeek={set('daysOfWeek')}
          onChangeIntervalDays={set('intervalDays')}
          onChangeIntervalHours={set('intervalHours')}
          onChangePrnMinHours={set('prnMinHours')}
          onChangePrnMaxPerDay={set('prnMaxPerDay')}
          onChangePrnCondition={set('prnCondition')}
        />
      );
    // The order of the spreads matters: where form and values share a key, the one from values
    // wins, and the props written after them win over both.
    case 'dose':
      return (
        <TimesAndDoseStep
          {...form}
          {...values}
          onChangeTimesText={set('timesText')}
          onSelectUnit={wizard.handleSelectUnit}
          onChangeDoseAmount={wizard.changeDose}
          onSelectMealRelation={set('mealRelation')}
        />
      );
    case 'duration':
      return (
        <DurationStep
          {...form}
          {...values}
          onChangeStartDate={set('startDateIso')}
          onSelectDurationPreset={wizard.selectDuration}
          onChangeCustomDuration={set('customDurationDays')}
          onToggleTitration={wizard.toggleTitration}
        />
      );
    case 'cycle':
      return (
        <CycleStep
          {...form}
          onChangeTakeDays={set('takeDays')}
          onChangePauseDays={set('pauseDays')}
          onSelectRepeatCount={set('repeatCount')}
          onSelectPauseStartMode={set('pauseStartMode')}
        />
      );
    // Two components share this step. The editor reports changed stages, while the card below it
    // gets the same data and no handler.
    case 'titration':
      return (
        <>
          <TitrationStepEditor {...form} {...values} onChangeSteps={wizard.changeStages} />
          {/* It follows from the stages while nobody has chosen it. */}
          <LengthCard {...form} {...values} />
        </>
      );
    case 'stock':
      return (
        <StockStep
          {...form}
          {...values}
          onToggleAutoAdd={set('autoAddToCabinet')}
          onChangeRemaining={set('remainingUnits')}
          onChangePackSize={set('packSize')}
          onChangeExpiry={set('cabinetExpiryIso')}
          onSelectStorage={set('cabinetStorage')}
          onToggleQuietHours={set('overrideQuietHours')}
        />
      );
    // Quiet hours can be switched here and in the stock step. Both write overrideQuietHours, so a
    // choice made in one shows in the other.
    case 'review':
      return (
        <ReviewStep
          {...values}
          summaryElement={summaryElement}
          safetyAlerts={wizard.safetyAlerts}
          autoAddToCabinet={form.autoAddToCabinet}
          overrideQuietHours={form.overrideQuietHours}
          onToggleQuietHours={set('overrideQuietHours')}
        />
      );
  }
}

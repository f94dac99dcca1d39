import { logger } from '@/core/logger';
import type { TextKey } from '@/core/textKeys';
import { downloadOrShareTextFile, printOrExportHtmlReport } from '@/data/export/exportFiles';
import { share } from '@/platform/share';
import { useKalvioStore } from '@/store/useKalvioStore';
import { exportOnce } from '../exportOnce';
import { generateDoctorReportCsv } from './csvFile';
import { generateDoctorReportHtml } from './document/reportDocument';
import { buildPlainTextSummary } from './plainTextSummary';
import type { PreparedReport } from './prepareReport';
import type { ReportSections } from './reportModel';
import { tReport } from './reportTexts';

type Export = (report: PreparedReport, sections: ReportSections) => Promise<void>;

export const handleExportPdf: Export = (report, sections) =>
  handOut('pdf', {
    hand: () => {
      const { patient, courses, slots, periodLabel, options } = report;
      const html = generateDoctorReportHtml(patient, courses, slots, periodLabel, {
        ...options,
        ...sections,
      });
      return printOrExportHtmlReport(html, `kalvio-report-${patient.id}.pdf`);
    },
    done: 'doctor.screen.toast.pdfReady',
    failed: ['doctor.screen.toast.pdfFailed'],
  });

export const handleExportCsv: Export = (report, sections) =>
  handOut('csv', {
    hand: () => {
      const { patient, courses, slots, options } = report;
      const coursesById = new Map(courses.map((course) => [course.id, course]));
      const csv = generateDoctorReportCsv(patient, slots, coursesById, { ...options, ...sections });
      return downloadOrShareTextFile(`kalvio-report-${patient.id}.csv`, csv, 'text/csv;charset=utf-8');
    },
    done: 'doctor.screen.toast.csvSaved',
    failed: ['doctor.screen.toast.csvFailed'],
  });

export const handleShareText: Export = ({ model, days, locale }, sections) =>
  handOut('text', {
    hand: async () => {
      await share.text(buildPlainTextSummary(model, days, sections, locale));
      return true;
    },
    done: 'doctor.screen.toast.textReady',
    failed: ['doctor.screen.toast.textBuilt', 'shopping.toast.shareError'],
  });

interface HandOver {
  /** Gives false, or rejects, when the report did not leave the app. */
  hand: () => Promise<boolean>;
  done: TextKey<'report'>;
  failed: readonly TextKey<'report'>[];
}

function handOut(name: string, { hand, done, failed }: HandOver): Promise<void> {
  return exportOnce(name, async () => {
    let isDone = false;
    try {
      isDone = await hand();
    } catch (error) {
      logger.warn('Report', String(error));
    }
    const { showToast, unlockAchievement } = useKalvioStore.getState();
    showToast((isDone ? [done] : failed).map((key) => tReport(key)).join(' · '));
    if (!isDone) return;
    // Nobody misses an achievement over a report in hand.
    await unlockAchievement('first_report_prepared').catch((error) => logger.warn('Report', String(error)));
  });
}

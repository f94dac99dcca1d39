import { canViewerSeeCourse } from '../members/access';
import type { CabinetMedicine } from '../records/cabinet';
import type { Course } from '../records/course';
import type { FamilyMember } from '../records/member';
import { type ClinicalAlert, sortAndDedupeAlerts } from './alerts';
import { checkAllergyForNode } from './allergyCheck';
import { buildNode, nodeOfCourse, type SafetyCourse } from './courseNode';
import { checkPair } from './pairCheck';

/**
 * Checks medication courses for allergies, doubled substances and classes, and interactions. A reference
 * check: whoever shows its alerts shows `getClinicalSafetyDisclaimer` beside them.
 *
 * Texts are in the language that is given, or else in the one current when they are read.
 */

/** A course that is still being entered. */
export interface SafetyCandidateCourse extends SafetyCourse {
  memberId: string;
}

export interface ClinicalSafetySummary {
  allAlerts: ClinicalAlert[];
  /** Only members with alerts have an entry. */
  alertsByMemberId: Record<string, ClinicalAlert[]>;
  alertsByCourseId: Record<string, ClinicalAlert[]>;
  alertsByCabinetId: Record<string, ClinicalAlert[]>;
  highCount: number;
  moderateCount: number;
}

type MedicinesById = ReadonlyMap<string, CabinetMedicine>;

export function evaluateMemberActiveCoursesSafety(
  member: FamilyMember | null | undefined,
  courses: readonly Course[],
  medicines: readonly CabinetMedicine[],
  viewer?: FamilyMember | null,
  lng?: string,
): ClinicalAlert[] {
  return member ? evaluateMember(member, courses, byId(medicines), viewer, lng) : [];
}

/** Checks the candidate against the member's allergies and active courses, not these among themselves. */
export function evaluateCandidateCourseSafety(
  candidate: SafetyCandidateCourse,
  courses: readonly Course[],
  medicines: readonly CabinetMedicine[],
  member: FamilyMember | null | undefined,
  viewer?: FamilyMember | null,
  lng?: string,
): ClinicalAlert[] {
  const isNamed =
    candidate.name?.trim() || candidate.cabinetMedicineId || candidate.inn || candidate.composition;
  if (!member || !isNamed) return [];

  const medicinesById = byId(medicines);
  const node = buildNode(candidate, medicinesById, lng);
  const others = activeCoursesOf(member, courses, viewer).filter((course) => course.id !== candidate.id);
  return sortAndDedupeAlerts(
    [
      ...checkAllergyForNode(node, member, lng),
      ...others.flatMap((course) => checkPair(node, nodeOfCourse(course, medicinesById, lng), member, lng)),
    ],
    lng,
  );
}

/** Checks the whole family, and lists the alerts by member, course and cabinet medicine. */
export function evaluateCabinetClinicalSafety(
  courses: readonly Course[],
  medicines: readonly CabinetMedicine[],
  members: readonly FamilyMember[],
  viewer?: FamilyMember | null,
  lng?: string,
): ClinicalSafetySummary {
  const medicinesById = byId(medicines);
  const alertsByMemberId = new Map<string, ClinicalAlert[]>();
  const alertsByCourseId = new Map<string, ClinicalAlert[]>();
  const alertsByCabinetId = new Map<string, ClinicalAlert[]>();
  for (const member of members) {
    if (member.isArchived) continue;
    const alerts = evaluateMember(member, courses, medicinesById, viewer, lng);
    if (alerts.length === 0) continue;
    alertsByMemberId.set(member.id, alerts);
    for (const alert of alerts) {
      for (const id of alert.involvedCourseIds) append(alertsByCourseId, id, alert);
      for (const id of new Set(alert.involvedCabinetIds)) append(alertsByCabinetId, id, alert);
    }
  }

  const allAlerts = sortAndDedupeAlerts([...alertsByMemberId.values()].flat(), lng);
  return {
    allAlerts,
    alertsByMemberId: Object.fromEntries(alertsByMemberId),
    alertsByCourseId: Object.fromEntries(alertsByCourseId),
    alertsByCabinetId: Object.fromEntries(alertsByCabinetId),
    highCount: allAlerts.filter((alert) => alert.severity === 'high').length,
    moderateCount: allAlerts.filter((alert) => alert.severity === 'moderate').length,
  };
}

function evaluateMember(
  member: FamilyMember,
  courses: readonly Course[],
  medicinesById: MedicinesById,
  viewer: FamilyMember | null | undefined,
  lng: string | undefined,
): ClinicalAlert[] {
  const nodes = activeCoursesOf(member, courses, viewer).map((course) =>
    nodeOfCourse(course, medicinesById, lng),
  );
  const alerts = nodes.flatMap((node, position) => [
    ...checkAllergyForNode(node, member, lng),
    ...nodes.slice(position + 1).flatMap((later) => checkPair(node, later, member, lng)),
  ]);
  return sortAndDedupeAlerts(alerts, lng);
}

function activeCoursesOf(
  member: FamilyMember,
  courses: readonly Course[],
  viewer: FamilyMember | null | undefined,
): Course[] {
  return courses.filter(
    (course) =>
      course.memberId === member.id &&
      course.status === 'ACTIVE' &&
      canViewerSeeCourse(viewer, course, member),
  );
}

function byId(medicines: readonly CabinetMedicine[]): MedicinesById {
  return new Map(medicines.map((medicine) => [medicine.id, medicine]));
}

function append(lists: Map<string, ClinicalAlert[]>, key: string, alert: ClinicalAlert): void {
  const list = lists.get(key);
  if (list) list.push(alert);
  else lists.set(key, [alert]);
}

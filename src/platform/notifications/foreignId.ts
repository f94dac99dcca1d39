/** The identifier under which the service lists a notification that another module posted under this integer id. */
export function toForeignId(id: number): string {
  return `expo-notifications://foreign_notifications?id=${id}`;
}

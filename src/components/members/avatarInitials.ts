/** What a round avatar without a picture shows: the given initials, else those of the name's first two words. */
export function avatarInitials(name: string, initials?: string): string {
  const given = initials?.trim();
  if (given) return given;
  const words = name.trim().split(/\s+/).slice(0, 2);
  // Taken apart by characters: a letter outside the basic plane is two units long.
  return (
    words
      .map((word) => [...word][0] ?? '')
      .join('')
      .toUpperCase() || '?'
  );
}

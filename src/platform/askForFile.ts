/**
 * Safari throws away a field that nothing holds, while the user still chooses. The page would hold it too, but there its
 * click would count as the second half of a press with the keyboard, and open nothing.
 */
const open = new Set<HTMLInputElement>();

/** Opens a browser's own choice of files. Null when the user chose none. */
export async function askForFile(accept = ''): Promise<File | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  open.add(input);
  const file = await new Promise<File | null>((resolve) => {
    input.addEventListener('change', () => resolve(input.files?.[0] ?? null));
    input.addEventListener('cancel', () => resolve(null));
    input.click();
  });
  open.delete(input);
  return file;
}

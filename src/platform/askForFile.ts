/** Opens a browser's own choice of files. Null when the user chose none. */
export async function askForFile(accept = ''): Promise<File | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = accept;
  input.hidden = true;
  // Safari throws away a field that nothing holds, while the user still chooses.
  document.body.append(input);
  const file = await new Promise<File | null>((resolve) => {
    input.addEventListener('change', () => resolve(input.files?.[0] ?? null));
    input.addEventListener('cancel', () => resolve(null));
    input.click();
  });
  input.remove();
  return file;
}

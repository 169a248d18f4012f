import { FileViewer } from '@capacitor/file-viewer';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { openShareSheet } from './share-sheet';

const folder = 'documents';
const directory = Directory.Cache;

/** The system chooses the application that opens a file by its extension. */
const extensions: Partial<Record<string, string>> = {
  'application/pdf': '.pdf',
  'image/jpeg': '.jpg',
  'image/png': '.png',
};

/** Shows a blob in the system's viewer. */
export async function viewFile(address: string): Promise<void> {
  const path = await copyToDevice(await blobAt(address), '');
  await FileViewer.openDocumentFromLocalPath({ path });
}

/** A web view downloads nothing. The share sheet offers the device's folders, and so does the viewer of a PDF. */
export async function offerFile(address: string, name: string): Promise<void> {
  const file = await blobAt(address);
  const path = await copyToDevice(file, name);
  if (file.type === 'application/pdf') await FileViewer.openDocumentFromLocalPath({ path });
  else await openShareSheet({ files: [path] });
}

/** The copies hold personal data, and nothing tells when another application has finished reading one. */
export async function removeDeviceFiles(): Promise<void> {
  // The folder is missing unless a file was opened during the previous run.
  await Filesystem.rmdir({ path: folder, directory, recursive: true }).catch(() => undefined);
}

const blobAt = async (address: string) => (await fetch(address)).blob();

/** Other applications cannot read a blob. Returns the URI of the copy. */
async function copyToDevice(file: Blob, name: string): Promise<string> {
  const path = `${folder}/${fileName(name, file.type)}`;
  const { uri } = await Filesystem.writeFile({ path, directory, data: await base64Of(file), recursive: true });
  return uri;
}

/** People type these names, so one must not be able to lead out of the folder. */
function fileName(name: string, type: string): string {
  const safe = name.replace(/[^\p{L}\p{N}._-]+/gu, '_').replace(/^[._]+/, '') || 'document';
  const extension = extensions[type] ?? '';
  return safe.toLowerCase().endsWith(extension) ? safe : safe + extension;
}

function base64Of(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).split(',').at(-1)!);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

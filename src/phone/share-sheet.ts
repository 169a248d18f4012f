import { Share } from '@capacitor/share';
import type { ShareOptions } from '@capacitor/share';

/** The plugin rejects when the user dismisses the sheet, but that is no failure and must start no fallback. */
export async function openShareSheet(options: ShareOptions): Promise<void> {
  await Share.share(options).catch((error: Error) => {
    if (error.message !== 'Share canceled') throw error;
  });
}

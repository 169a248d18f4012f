import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { AuthService } from '@core/services/auth.service';
import { TranslationService } from '@core/services/translation.service';
import { GlobalVars } from '@globals/globals.variable';
import type {
  ImageCropperDialogData,
  ImageCropperDialogResult,
} from '../images/image-cropper/image-cropper-dialog.component';
import type { ConfirmDialogData } from './confirm-dialog/confirm-questions';
import { dialogOpener } from './dialog-opener';
import type { FilesImportDialogData, FilesImportResult } from './files-import-dialog/files-import-dialog.component';
import type { LoginDialogData, LoginDialogResult } from './login-dialog/login-dialog.component';
import type { DialogSize } from './open-dialog';

/** Resolves with a record after a sign-in, and with `true` if the user followed one of the dialog's links instead. */
const openLogin = dialogOpener<LoginDialogData, LoginDialogResult | true>(
  async () => (await import('./login-dialog/login-dialog.component')).LoginDialogComponent,
  { size: 'modal-sm' },
);

const confirmDialog = async () => (await import('./confirm-dialog/confirm-dialog.component')).ConfirmDialogComponent;

const openConfirm = dialogOpener<ConfirmDialogData, true>(confirmDialog, { question: 'confirm-question' });

/** Loads the question in advance, so that it can also be asked without a connection. */
export function prepareConfirmDialog(injector: Injector): void {
  const texts = injector.get(TranslationService).loadAllTexts();
  void Promise.allSettled([confirmDialog(), import('./open-dialog'), texts]);
}

/** Asks whom this tab belongs to, and resolves with `true` once that is settled. */
export const openOtherSessionDialog = dialogOpener<undefined, true>(
  async () => (await import('./other-session-dialog/other-session-dialog.component')).OtherSessionDialogComponent,
  { size: 'modal-sm', question: 'other-session-question' },
);

/** Lets the user pick a file from their device. */
export const openFilesImportDialog = dialogOpener<FilesImportDialogData, FilesImportResult>(
  async () => (await import('./files-import-dialog/files-import-dialog.component')).FilesImportDialogComponent,
);

/** Lets the user replace the image of a person, a team or a club. */
export const openImageCropperDialog = dialogOpener<ImageCropperDialogData, ImageCropperDialogResult>(
  async () => (await import('../images/image-cropper/image-cropper-dialog.component')).ImageCropperDialogComponent,
);

/** Returns whether the visitor signed in without leaving the page. */
export async function openLoginDialog(injector: Injector, data: LoginDialogData = {}): Promise<boolean> {
  return typeof (await openLogin(injector, data)) === 'object';
}

/** Renews an expired session. The user name is fixed, because the page and what was typed on it belong to that user. */
export function signInAgain(injector: Injector, data: Pick<LoginDialogData, 'hidesLinks'> = {}): Promise<boolean> {
  return openLoginDialog(injector, { ...data, dataQuery: { username: injector.get(AuthService).getMe()?.username } });
}

/** Asks before an action and returns whether the user agrees. */
export async function openConfirmDialog(
  injector: Injector,
  data: ConfirmDialogData,
  size: DialogSize = 'modal-sm',
): Promise<boolean> {
  return (await openConfirm(injector, data, { size })) === true;
}

/** Rebuilds the current page, or another one, from scratch, as after a sign-in. */
export async function rebuildPage(injector: Injector, address = injector.get(Router).url): Promise<void> {
  // A person who has not given consent yet is on the way to the consent page, and this navigation would cancel that one.
  const me = injector.get(AuthService).getMe();
  if (me && me.dataProtection !== true) return;
  const globalVars = injector.get(GlobalVars);
  globalVars.navbarTop.saveUrl = false;
  // This route has no component, so passing through it destroys the page.
  await globalVars.navigate('/auth/logout', { skipLocationChange: true });
  await globalVars.navigate(address);
}

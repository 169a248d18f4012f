import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import type { Observable } from 'rxjs';
import type { Id, Me } from '@core/records';
import type { ErrorKeys } from '@core/requests/api-error';
import type { UploadProgress } from '@core/requests/upload-progress.interceptor';
import { AuthService } from '@core/services/auth.service';
import { TranslationService } from '@core/services/translation.service';
import { GlobalVars } from '@globals/globals.variable';
import type { ImageTarget } from '../images/image-cropper/image-targets.service';
import type { ConfirmDialogData } from './confirm-dialog/confirm-questions';
import { dialogOpener } from './dialog-opener';
import type { DialogSize } from './open-dialog';

export interface FilesImportDialogData {
  /** File extensions ("pdf") or media types ("application/pdf"). */
  fileTypes: readonly string[];
  /** In bytes; a file must stay below it. */
  maxSize?: number;
  /** Translation keys; both texts may include the limit as `size`. */
  title?: string;
  message?: string;
  /** The previously selected file. */
  file?: { base64: string; name: string };
  /** The file is a person's photo: any image, of which a square is cut. */
  userPhotoInscription?: boolean;
  /**
   * Stores the file. The dialog shows the progress, closes once the file is stored, and keeps it after a failure.
   * Closing the dialog stops the upload.
   */
  send?: (file: FilesImportResult, progress: UploadProgress) => Observable<unknown>;
  errorKeys?: ErrorKeys;
}

export interface FilesImportResult {
  /** The whole file as a data URL. */
  base64: string;
  name: string;
  /** The MIME subtype, such as "jpeg" or "pdf". */
  extension: string;
}

export interface LoginDialogData {
  /** The club to sign in to, instead of the current one. */
  clubId?: Id;
  dataQuery?: {
    /** Prefilled and read-only. */
    username?: string | null;
    /** A page of the application that the dialog opens after signing in to `clubId`. */
    url?: string | null;
  };
  /** The page behind requires a sign-in, so the dialog hides sign-up and cannot be dismissed by accident. */
  isRedirect?: boolean;
  /** The dialog has nothing to go back to: only signing in or one of the links closes the dialog. */
  isRolRequest?: boolean;
  /** Another dialog covers the page, so links to other pages would lead behind it. */
  hidesLinks?: boolean;
}

export interface LoginDialogResult {
  signedIn: true;
  user: Me;
}

export interface ImageCropperDialogData extends ImageTarget {
  /** If false, the caller saves the image itself. */
  saveOnDialog?: boolean;
}

export interface ImageCropperDialogResult {
  /** The new picture as a data URL, or the URL of the present one. */
  url: string;
  /** The new image as Base64, if there is one. */
  b64Data?: string;
}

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

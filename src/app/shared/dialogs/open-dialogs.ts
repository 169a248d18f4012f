import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import { AuthService } from '@core/services/auth.service';
import { showFailure } from '../feedback/attempt';
import type { ConfirmDialogData } from './confirm-dialog/confirm-questions';
import type { DialogSize } from './open-dialog';
import type { FilesImportDialogData, FilesImportResult } from './files-import-dialog/files-import-dialog.component';
import type {
  ImageCropperDialogData,
  ImageCropperDialogResult,
} from '../images/image-cropper/image-cropper-dialog.component';
import type { InfoDialogData } from './info-dialog/info-dialog.component';
import type { LoginDialogData } from './login-dialog/login-dialog.component';

/** Waits for a dialog's chunk. Shows an alert and returns null if the chunk fails to load. */
export async function loadDialog<Module>(injector: Injector, module: Promise<Module>): Promise<Module | null> {
  return module.catch(() => {
    showFailure(injector, 'global.state.load_failed');
    return null;
  });
}

/** Lets a visitor sign in. Answers whether they did so without leaving the page. */
export async function openLoginDialog(injector: Injector, data?: LoginDialogData): Promise<boolean> {
  const module = await loadDialog(injector, import('./login-dialog/login-dialog.component'));
  return typeof (await module?.LoginDialogComponent.open(injector, data)) === 'object';
}

/** Asks before something is done. Answers whether the person agrees. */
export async function openConfirmDialog(
  injector: Injector,
  data: ConfirmDialogData,
  size?: DialogSize,
): Promise<boolean> {
  const module = await loadDialog(injector, import('./confirm-dialog/confirm-dialog.component'));
  return (await module?.ConfirmDialogComponent.open(injector, data, size)) ?? false;
}

/** Tells something. Resolves when the person has read it. */
export async function openInfoDialog(injector: Injector, data: InfoDialogData): Promise<void> {
  const module = await loadDialog(injector, import('./info-dialog/info-dialog.component'));
  await module?.InfoDialogComponent.open(injector, data);
}

/** Takes a file from the person's device; nothing when they choose none. */
export async function openFilesImportDialog(
  injector: Injector,
  data: FilesImportDialogData,
): Promise<FilesImportResult | undefined> {
  const module = await loadDialog(injector, import('./files-import-dialog/files-import-dialog.component'));
  return module?.FilesImportDialogComponent.open(injector, data);
}

/** Replaces somebody's picture; nothing when the person leaves it as it is. */
export async function openImageCropperDialog(
  injector: Injector,
  data: ImageCropperDialogData,
): Promise<ImageCropperDialogResult | undefined> {
  const module = await loadDialog(injector, import('../images/image-cropper/image-cropper-dialog.component'));
  return module?.ImageCropperDialogComponent.open(injector, data);
}

/** Builds the page shown, or another one, from scratch: who looks at it has just signed in or out. */
export async function rebuildPage(injector: Injector, address = injector.get(Router).url): Promise<void> {
  // A person who has not given consent yet is on the way to the consent page, and this navigation would cancel that one.
  const me = injector.get(AuthService).getMe();
  if (me && me.dataProtection !== true) return;
  const globalVars = injector.get(GlobalVars);
  globalVars.navbarTop.saveUrl = false;
  // A route without a screen: on the way through it everything of the page is dropped.
  await globalVars.navigate('/auth/logout', { skipLocationChange: true });
  await globalVars.navigate(address);
}

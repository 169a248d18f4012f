import type { Injector } from '@angular/core';
import { Router } from '@angular/router';
import { GlobalVars } from '../../globals/globals.variable';
import type { Id, PublicationRecord } from '../core/records';
import { tellFailure } from './attempt';
import type { ConfirmDialogData } from './confirm-dialog/confirm-questions';
import type { DialogSize } from './dialog/open-dialog';
import type { FilesImportDialogData, FilesImportResult } from './files-import-dialog/files-import-dialog.component';
import type { ImageCropperDialogData, ImageCropperDialogResult } from './image-cropper/image-cropper-dialog.component';
import type { InfoDialogData } from './info-dialog/info-dialog.component';
import type { LoginDialogData } from './login-dialog/login-dialog.component';
import type {
  TeamMembersAddDialogData,
  TeamMembersAddDialogResult,
} from './team-members-add-dialog/team-members-add-dialog.component';

/** Dialogs are fetched when they are first opened. One that does not arrive is told on the page. */
async function fetched<Module>(injector: Injector, module: Promise<Module>): Promise<Module | null> {
  return module.catch(() => {
    tellFailure(injector, 'global.state.load_failed');
    return null;
  });
}

/** Lets a visitor sign in. Answers whether they did so without leaving the page. */
export async function openLoginDialog(injector: Injector, data?: LoginDialogData): Promise<boolean> {
  const module = await fetched(injector, import('./login-dialog/login-dialog.component'));
  return typeof (await module?.LoginDialogComponent.open(injector, data)) === 'object';
}

/** Asks before something is done. Answers whether the person agrees. */
export async function openConfirmDialog(
  injector: Injector,
  data: ConfirmDialogData,
  size?: DialogSize,
): Promise<boolean> {
  const module = await fetched(injector, import('./confirm-dialog/confirm-dialog.component'));
  return (await module?.ConfirmDialogComponent.open(injector, data, size)) ?? false;
}

/** Tells something. Resolves when the person has read it. */
export async function openInfoDialog(injector: Injector, data: InfoDialogData): Promise<void> {
  const module = await fetched(injector, import('./info-dialog/info-dialog.component'));
  await module?.InfoDialogComponent.open(injector, data);
}

/** Takes a file from the person's device; nothing when they choose none. */
export async function openFilesImportDialog(
  injector: Injector,
  data: FilesImportDialogData,
): Promise<FilesImportResult | undefined> {
  const module = await fetched(injector, import('./files-import-dialog/files-import-dialog.component'));
  return module?.FilesImportDialogComponent.open(injector, data);
}

/** Replaces somebody's picture; nothing when the person leaves it as it is. */
export async function openImageCropperDialog(
  injector: Injector,
  data: ImageCropperDialogData,
): Promise<ImageCropperDialogResult | undefined> {
  const module = await fetched(injector, import('./image-cropper/image-cropper-dialog.component'));
  return module?.ImageCropperDialogComponent.open(injector, data);
}

/** Lets someone choose a team; nothing when they go back. */
export async function openTeamMembersAddDialog(
  injector: Injector,
  data: TeamMembersAddDialogData,
): Promise<TeamMembersAddDialogResult | undefined> {
  const module = await fetched(injector, import('./team-members-add-dialog/team-members-add-dialog.component'));
  return module?.TeamMembersAddDialogComponent.open(injector, data);
}

/** What the editor of publications begins with. Any record, also an empty one, tags the game last looked at. */
export interface PublishDialogData {
  /** The publication to edit. */
  publication?: PublicationRecord;
  /** The publication to translate, by its master, and the languages in which it exists. */
  masterId?: Id;
  translate?: boolean;
  languagesUsed?: Id[];
  /** The language to translate into. */
  translateLanguage?: Id;
}

/** Opens the editor of publications. Answers with the publication as saved, when one was edited. */
export async function openPublishDialog(
  injector: Injector,
  data?: PublishDialogData,
): Promise<PublicationRecord | undefined> {
  const module = await fetched(injector, import('../features/publications/editor/publish-dialog.component'));
  return module?.PublishDialogComponent.open(injector, data);
}

/** Builds the page shown, or another one, from scratch: who looks at it has just signed in or out. */
export async function rebuildPage(injector: Injector, address = injector.get(Router).url): Promise<void> {
  const globalVars = injector.get(GlobalVars);
  globalVars.navbarTop.saveUrl = false;
  // A route without a screen: on the way through it everything of the page is dropped.
  await globalVars.navigate('/auth/logout', { skipLocationChange: true });
  await globalVars.navigate(address);
}

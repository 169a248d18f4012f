/*
 * Plays a user's steps in the cropper dialog with Material harnesses, then calls `ImageTargets`
 * directly with one target after another. Requests end in a testing controller, so a test answers
 * them by hand and decides whether an upload succeeds. The promise from `open` settles when the
 * dialog closes, which is why the tests keep it and await it last.
 */
import type { HarnessLoader } from '@angular/cdk/testing';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, getDebugNode, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatDialogHarness } from '@angular/material/dialog/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { BannersService } from '@core/services/banners.service';
import { ClubsService } from '@core/services/clubs.service';
import { openDialog } from '@shared/dialogs/open-dialog';
import { ImageCropperDialogComponent } from './image-cropper-dialog.component';
import type { ImageCropperDialogData } from '@shared/dialogs/open-dialogs';
import { ImageTargets } from './image-targets.service';
import type { ImageTarget } from './image-targets.service';
import type { PictureEditorComponent } from './picture-editor.component';

@Component({ template: '' })
class PageComponent {}

const square = 'data:image/jpeg;base64,c3F1YXJl';

describe('replacing a picture', () => {
  let loader: HarnessLoader;
  let http: HttpTestingController;

  beforeEach(() => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([]), provideTranslateService()],
    });
    // The targets for `userClub` and `banner` carry no club, so the "/clubs/1/" in their expected
    // addresses comes from here.
    TestBed.inject(ClubsService).setClubId('1');
    // A dialog is rendered in an overlay outside the component's own element, so the harnesses
    // search from the document root.
    loader = TestbedHarnessEnvironment.documentRootLoader(TestBed.createComponent(PageComponent));
    http = TestBed.inject(HttpTestingController);
  });

  // Fails a test that leaves a request unanswered. This is what proves that nothing was sent where
  // a test expects no request.
  afterEach(() => http.verify());

  const open = (data: ImageCropperDialogData) =>
    openDialog(TestBed.inject(Injector), ImageCropperDialogComponent, data);
  const press = async (text: string) => (await loader.getHarness(MatButtonHarness.with({ text }))).click();
  const cut = async () => {
    // Asking for the harness lets the application settle, so that the editor is in the document
    // for the lookup below.
    await loader.getHarness(MatDialogHarness);
    // Cropping needs a real canvas, so the test emits the result directly.
    const editor = getDebugNode(document.querySelector('app-picture-editor'))!.componentInstance;
    // Runs the dialog's `keep`. No file was selected, so the save button is enabled all along.
    (editor as PictureEditorComponent).squareCut.emit(square);
  };

  it('stays open until the platform has the picture, and tells when it has not', async () => {
    const result = open({ type: 'userClub', id: '7' });
    await cut();
    await press('global.button.save');
    http.expectOne({ method: 'PUT' }).flush({}, { status: 500, statusText: 'Error' });
    expect(await (await loader.getHarness(MatDialogHarness)).getText()).toContain('global.state.action_failed');
    // Nothing is cut anew: the second request carries the square kept from the first attempt.
    await press('global.button.save');
    http.expectOne({ method: 'PUT' }).flush({});
    expect(await result).toEqual({ url: square, b64Data: 'c3F1YXJl' });
  });

  it('sends nothing when nothing was cut, or when the opener stores the picture itself', async () => {
    const unchanged = open({ type: 'club', id: '1' });
    await press('global.button.save');
    // The result is the address of the stored picture, with no `b64Data`.
    expect(await unchanged).toEqual({ url: expect.stringContaining('/clubs/1/logo/large.jpg') });
    const handedOver = open({ type: 'club', id: '1', saveOnDialog: false });
    await cut();
    await press('global.button.save');
    // Equals the result after an upload, so the opener has all it needs to store the picture
    // later.
    expect(await handedOver).toEqual({ url: square, b64Data: 'c3F1YXJl' });
  });

  const member = { clubId: '1', teamId: '11', id: '7' };

  // Each row holds a target, its request and the event that must follow, or null for none. In the
  // last two rows `type` and `isPlayer` disagree on purpose: `isPlayer` decides the role in the
  // address, so a `coach` with true goes to "teamRole/player".
  it.each<[ImageTarget, request: string, event: object | null]>([
    [{ type: 'club', id: '2' }, 'PUT /clubs/2/logo', { type: 'club', image: square }],
    [{ type: 'user', id: '7' }, 'PUT /users/7/logo', { type: 'user', image: square, userId: '7' }],
    [{ type: 'userClub', id: '7' }, 'PUT /clubs/1/users/7/logo', { type: 'userClub', image: square, userId: '7' }],
    [{ type: 'organization', id: '3' }, 'PUT /organizations/3/logo', null],
    [{ type: 'banner', id: '4' }, 'POST /clubs/1/banners_images', null],
    [
      { type: 'coach', isPlayer: true, ...member },
      'POST /clubs/1/teams/11/teamRole/player/7/picture',
      { imageId: '99', userId: '7' },
    ],
    [
      { type: 'player', isPlayer: false, ...member },
      'POST /clubs/1/teams/11/teamRole/coach/7/picture',
      { imageId: '99', userId: '7' },
    ],
  ])('stores the picture of %o with %s', async (target, expected, event) => {
    const told = vi.fn();
    // One spy listens to both names, so a row with an event expects a single call in all.
    TestBed.inject(BannersService).subscribe('newImage', told);
    TestBed.inject(BannersService).subscribe('newImageTeamUser', told);
    // Not awaited yet, because the upload cannot finish before the request is answered below.
    const upload = TestBed.inject(ImageTargets).upload(target, square);
    const sent = http.expectOne(() => true);
    const { request } = sent;
    // The first space becomes " .*", so "PUT /clubs/2/logo" allows any base address before the
    // path and nothing after it.
    expect(`${request.method} ${request.url}`).toMatch(new RegExp(`^${expected.replace(' ', ' .*')}$`));
    expect(request.body.data).toBe('c3F1YXJl');
    // Listeners must not hear of a picture before the server has answered.
    expect(told).not.toHaveBeenCalled();
    // This id comes back as `imageId` in the events for team members.
    sent.flush({ id: '99' });
    await upload;
    expect(told.mock.calls).toEqual(event ? [[event]] : []);
  });
});

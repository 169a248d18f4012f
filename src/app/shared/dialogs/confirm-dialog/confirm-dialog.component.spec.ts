/*
 * Works the confirmation dialog as a user would, mostly through Material's test harnesses, and
 * judges it by its answer, its text and the alert it leaves behind. The first tests open the
 * dialog directly. The nested group goes through `runConfirmed`, which runs an action after the
 * yes, keeps the dialog open until the action has ended and reports the result in `GlobalVars`.
 * The promise of an opened dialog settles only when it closes, so a test must keep it, act, and
 * await it afterwards.
 */
import type { HarnessLoader } from '@angular/cdk/testing';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatDialogHarness } from '@angular/material/dialog/testing';
import { MatFormFieldHarness } from '@angular/material/form-field/testing';
import { MatInputHarness } from '@angular/material/input/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { of, Subject, throwError } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { AppService } from '@core/services/app.service';
import { openDialog } from '@shared/dialogs/open-dialog';
import { ConfirmDialogComponent } from './confirm-dialog.component';
import type { ConfirmDialogData } from './confirm-questions';
import { runConfirmed } from './run-confirmed';
import type { ConfirmedOutcome } from './run-confirmed';

/**
 * Exists only to give the harness loader a fixture.
 */
@Component({ template: '' })
class PageComponent {}

describe('ConfirmDialogComponent', () => {
  let loader: HarnessLoader;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([]), provideTranslateService()],
    });
    // Searches from the root of the document, because Material attaches dialogs to an overlay
    // outside the fixture.
    loader = TestbedHarnessEnvironment.documentRootLoader(TestBed.createComponent(PageComponent));
  });

  // `Boolean` turns a missing result into false, so that a dismissed dialog reads like a cancelled
  // one.
  const open = (data: ConfirmDialogData) =>
    openDialog<true>(TestBed.inject(Injector), ConfirmDialogComponent, data).then(Boolean);
  const dialog = () => loader.getHarness(MatDialogHarness);
  // `getHarness` would throw if there were no dialog, so the variant that returns null is needed
  // here.
  const isOpen = async () => !!(await loader.getHarnessOrNull(MatDialogHarness));
  /** Waits, because the dialog may still be loading. */
  const press = async (name: string) =>
    (await vi.waitFor(() => loader.getHarness(MatButtonHarness.with({ text: `global.button.${name}` })))).click();

  it('takes only the confirming button for a yes', async () => {
    const yes = open({ type: 'delete-banner' });
    await press('remove');
    expect(await yes).toBe(true);
    const no = open({ type: 'confirm-transaction' });
    await press('cancel');
    expect(await no).toBe(false);
    // Without a cancel button the dialog can still be dismissed, and that has to count as a no.
    const dismissed = open({ type: 'new-password-sent', disableCancel: true });
    expect(await loader.getHarnessOrNull(MatButtonHarness.with({ text: 'global.button.cancel' }))).toBeNull();
    // The harness closes a dialog by sending Escape, so this takes the same way as a key press.
    await (await dialog()).close();
    expect(await dismissed).toBe(false);
  });

  it('stays open until exactly the word is typed', async () => {
    const answer = open({ type: 'delete-team', name: 'Sub-12', validationValue: 'Eliminar' });
    const word = await loader.getHarness(MatInputHarness);
    const field = await loader.getHarness(MatFormFieldHarness);
    // Neither an empty field nor the word in lower case may pass. Each press shows its error and
    // leaves the dialog open, which the next round relies on.
    for (const [typed, error] of [
      ['', 'global.validator.required'],
      ['eliminar', 'global.validator.incorrect'],
    ]) {
      await word.setValue(typed);
      await press('remove');
      expect(await field.getTextErrors()).toEqual([error]);
    }
    await word.setValue('Eliminar');
    await press('remove');
    expect(await answer).toBe(true);
  });

  it('shows names as they are written, never as markup', async () => {
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('es', {
      module: { shared: { dialog: { confirm: { 'lock-user': '<b>{{user}}</b>?' } } } },
    });
    translate.use('es');
    // The catalogue text may contain markup, but the name is inserted as text: the bold element is
    // rendered, while the image tag in the name has to stay plain characters. The answer is not
    // awaited, as nobody closes this dialog.
    void open({ type: 'lock-user', user: '<img src=x onerror=alert(1)> & Ana' });
    await dialog();
    const shown = document.querySelector('app-confirm-dialog p')!;
    expect(shown.querySelector('b')?.textContent).toBe('<img src=x onerror=alert(1)> & Ana');
    expect(shown.querySelector('img')).toBeNull();
  });

  it.each<[ConfirmDialogData, string]>([
    [{ type: 'delete-publication', subject: '<b>Gala</b>' }, '<b>Gala</b>'],
    [{ type: 'hide-publications', count: 120 }, '120 selected'],
  ])('names what %o affects', async (data, shown) => {
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('es', { global: { state: { selected_count: '{{count}} selected' } } });
    // Only the count has a translation. ngx-translate shows any other key as it stands, which does
    // not disturb a check for contained text.
    translate.use('es');
    void open(data);
    expect(await (await dialog()).getText()).toContain(shown);
  });

  it('warns before it names the rows that stay as they are, however many these are', async () => {
    void open({ type: 'mark-as-paid', count: 1, warning: 'Paid twice.', leftOut: { count: 200, why: 'Locked.' } });
    // No translations are loaded, so the key itself marks where the omitted rows are named. `[^]*`
    // also spans line breaks, and the pattern fails if the warning comes second.
    expect(await (await dialog()).getText()).toMatch(/Paid twice\.[^]*left_out/);
  });

  it('lists the pending movements that the person pays with this method', async () => {
    void open({ type: 'modify_payment_warning', paymentMethod: { code: 'DOM' }, userId: '7' });
    // The common part of all the movements below. Those that do not override `concept` stay
    // recognisable as 'Cuota'.
    const movement = { concept: 'Cuota', value: 1234, date: '2026-03-01T00:00:00.000+00:00', user_id: '7' };
    const http = TestBed.inject(HttpTestingController);
    // The request is sent only once the dialog has loaded. `expectOne` throws until then, and
    // `waitFor` tries again.
    const request = await vi.waitFor(() =>
      http.expectOne(({ url }) => url.endsWith('/user/7/accounting/transactions')),
    );
    // Only movement 3 meets every condition. The others miss it by one point each: 1 is already
    // paid, 2 uses another method, 4 has another payer and 5 carries a `sepaId`.
    request.flush([
      { ...movement, id: '1', paymentMethod: 'DOM', paymentStatus: 'PAID' },
      { ...movement, id: '2', paymentMethod: 'STR', paymentStatus: 'PENDING' },
      { ...movement, id: '3', paymentMethod: 'DOM', paymentStatus: 'PENDING', concept: 'Ropa' },
      { ...movement, id: '4', paymentMethod: 'DOM', paymentStatus: 'PENDING', payUser_id: '8' },
      { ...movement, id: '5', paymentMethod: 'DOM', paymentStatus: 'PENDING', sepaId: '1' },
    ]);
    // Line breaks are collapsed because the dots in the pattern below do not match them.
    const text = (await (await dialog()).getText()).replace(/\s+/g, ' ');
    // The value 1234 is an amount in minor units and is shown as 12,34.
    expect(text).toMatch(/01 mar.*Ropa.*12,34/i);
    // All the movements except 3 have this concept, so its absence proves that none of them is
    // listed.
    expect(text).not.toContain('Cuota');
  });

  describe('with an action to wait for', () => {
    beforeEach(() => {
      const translate = TestBed.inject(TranslateService);
      // The `teams_one` entry is the singular, used when exactly 1 row was changed; 0 and 2 take
      // `teams`.
      translate.setTranslation('es', {
        global: {
          state: { done_rows: '{{count}} {{rows}} done.', left_out: '{{count}} left: {{why}}' },
          table: { titles: { teams: 'teams', teams_one: 'team' } },
        },
      });
      translate.use('es');
    });

    // The question always concerns 2 teams. Parts given in `outcome` are laid over the default, so
    // a test names only what it varies.
    const run = (action: Parameters<typeof runConfirmed>[2], outcome?: ConfirmedOutcome) =>
      runConfirmed(TestBed.inject(Injector), { type: 'hide-teams', count: 2 }, action, {
        done: { rows: 'teams' },
        ...outcome,
      });

    it('cannot be closed before the action has ended', async () => {
      // A subject leaves it to the test when the action ends, so the dialog can be inspected in
      // between.
      const action = new Subject<string>();
      const outcome = run(() => action);
      await press('accept');
      // Tries both ways out, Escape and a click on the backdrop, while the action is still
      // running. Neither may close the dialog.
      await (await dialog()).close();
      document.querySelector<HTMLElement>('.cdk-overlay-backdrop')!.click();
      // The buttons are gone during the wait, so the action can be neither repeated nor cancelled.
      expect(await loader.getAllHarnesses(MatButtonHarness)).toEqual([]);
      action.next('answer');
      action.complete();
      expect(await outcome).toBe(true);
      expect(await isOpen()).toBe(false);
      expect(TestBed.inject(GlobalVars).alerts.mensaje).toBe('2 teams done.');
    });

    // With `changed`, the number comes from that function instead of the question's count of 2. If
    // it returns 0, the alert turns from success to danger, although the action itself did not
    // fail.
    it.each<[ConfirmedOutcome, string, string]>([
      [{ changed: () => 1 }, 'success', '1 team done.'],
      [{ leftOut: { count: 3, why: 'Locked.' } }, 'success', '2 teams done. 3 left: Locked.'],
      [{ changed: () => 0, leftOut: { count: 2, why: 'Locked.' } }, 'danger', '0 teams done. 2 left: Locked.'],
    ])('tells how many were changed and why others were not: %o', async (parts, type, mensaje) => {
      const outcome = run(() => of(1), parts);
      await press('accept');
      await outcome;
      expect(TestBed.inject(GlobalVars).alerts).toMatchObject({ type, mensaje });
    });

    it('runs the action once, however often it is pressed before the buttons go', async () => {
      // The promise settles in a later task, so both clicks below come before the action has
      // ended.
      const action = vi.fn(() => new Promise((end) => setTimeout(end)));
      const outcome = run(action);
      // Takes the element itself, because a harness waits for the page to settle after each click,
      // and the second click would then find no button.
      const accept = await vi.waitFor(() => {
        const button = document.querySelector<HTMLElement>('app-confirm-dialog [matButton="filled"]');
        expect(button).not.toBeNull();
        return button!;
      });
      accept.click();
      accept.click();
      expect(await outcome).toBe(true);
      expect(action).toHaveBeenCalledOnce();
    });

    // Each row holds an action, the result of `runConfirmed` and the alert. A 404 gets a message
    // of its own. `of()` completes without a value and still counts as done, with the question's
    // count of 2.
    it.each([
      ['fails', () => throwError(() => new Error('offline')), false, 'global.state.action_failed'],
      [
        'names a row that somebody has deleted',
        () => throwError(() => new HttpErrorResponse({ status: 404 })),
        false,
        'global.state.list_changed',
      ],
      [
        'breaks at once',
        () => {
          // Thrown by the call itself, when there is no observable or promise yet that could carry
          // the failure. It must still close the dialog and be reported.
          throw new Error('no rows');
        },
        false,
        'global.state.action_failed',
      ],
      ['has nothing to do', () => of(), true, '2 teams done.'],
    ])('closes and tells when the action %s', async (_, action, isDone, message) => {
      const outcome = run(action);
      await press('accept');
      expect(await outcome).toBe(isDone);
      expect(await isOpen()).toBe(false);
      expect(TestBed.inject(GlobalVars).alerts.mensaje).toBe(message);
    });

    it('does nothing when the person does not agree, then or later', async () => {
      const action = vi.fn(() => of(1));
      const outcome = run(action);
      await press('cancel');
      expect(await outcome).toBe(false);
      // The event bears the name of the question's type. After a refusal it must not set off the
      // action belatedly.
      TestBed.inject(AppService).broadcast('hide-teams', null);
      expect(action).not.toHaveBeenCalled();
    });
  });
});

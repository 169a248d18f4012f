/*
 * Opens two small dialogs with the real dialog library and checks how the frame behaves around
 * them: one holds a form with a submission, the other only rows to pick. The form tests share the
 * mock `send`, which reaches the dialog as its injected data, so each test decides how the request
 * ends. They open, settle and only then touch the fields, because the dialog is loaded and
 * rendered asynchronously. Everything is looked up in the document, since dialogs render in an
 * overlay.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ApplicationRef, Component, inject, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialog, MatDialogRef } from '@angular/material/dialog';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, Subject } from 'rxjs';
import { outcomeAt, outcomeUnknownKey } from '@core/requests/api-error';
import { SILENT_WRITES } from '@core/requests/running-writes';
import { FormFields } from '../forms/form-fields';
import { submission } from '../forms/submission';
import { DialogFrameComponent } from './dialog-frame.component';
import { dialogOpener } from './dialog-opener';

@Component({
  imports: [DialogFrameComponent, FormFields],
  template: `
    <app-dialog-frame heading="Tag" verb="save" [submission]="sending">
      <p>Everybody sees it.</p>
      <form [formGroup]="form" (ngSubmit)="save()">
        <mat-form-field
          ><input matInput id="name" formControlName="name" /><mat-error>needed</mat-error></mat-form-field
        >
        <mat-form-field><input matInput id="code" formControlName="code" /></mat-form-field>
      </form>
    </app-dialog-frame>
  `,
})
class TagDialogComponent {
  private readonly dialogRef = inject(MatDialogRef);
  private readonly send = inject<() => Promise<string>>(MAT_DIALOG_DATA);
  protected readonly form = new FormGroup({
    name: new FormControl('', Validators.required),
    code: new FormControl('', Validators.required),
  });
  protected readonly sending = submission(this.form);

  protected save() {
    // The dialog closes only once `send` resolves, with its value as the result. A rejection skips
    // the close, so the form stays with its text, and the error code ETAKEN is shown as "taken".
    return this.sending.run(async () => this.dialogRef.close(await this.send()), {
      ETAKEN: 'taken',
      unanswered: outcomeAt('/tags'),
    });
  }
}

@Component({
  imports: [DialogFrameComponent],
  template: `
    <app-dialog-frame heading="Teams" verb="pick" [disabled]="isLoading" (accepted)="dialogRef.close('picked')">
      <table>
        <tbody>
          <tr>
            <td><input type="checkbox" /></td>
          </tr>
        </tbody>
      </table>
    </app-dialog-frame>
  `,
})
class PickDialogComponent {
  protected readonly dialogRef = inject(MatDialogRef);
  protected readonly isLoading = inject<boolean>(MAT_DIALOG_DATA);
}

it.each([
  [false, 'picked'],
  [true, undefined],
])('takes the picked rows with Enter, unless the button is disabled (%s)', async (isLoading, result) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const dialog = TestBed.inject(MatDialog).open(PickDialogComponent, { data: isLoading });
  // Subscribed before the key press, because the closing is announced only once.
  const closed = firstValueFrom(dialog.afterClosed());
  await TestBed.inject(ApplicationRef).whenStable();
  const row = document.querySelector('tbody input')!;
  // The event must bubble: it is sent to the checkbox, but the frame handles it further up.
  row.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  // Nothing has closed the dialog in this case, so the test does it without a result; otherwise
  // `closed` would never settle.
  if (isLoading) dialog.close();
  expect(await closed).toBe(result);
});

describe('a form in a dialog', () => {
  const openTagDialog = dialogOpener<() => Promise<string>, string>(async () => TagDialogComponent);
  const find = <T extends HTMLElement>(selector: string) => document.querySelector<T>(selector)!;
  const send = vi.fn<() => Promise<string>>();
  // The promise settles when the dialog closes, so tests that leave it open discard it with
  // `void`.
  const open = () => openTagDialog(TestBed.inject(Injector), send);

  async function settle(): Promise<void> {
    // The component arrives through a promise, so the field is polled for first; only then is
    // there something whose rendering can be awaited.
    await vi.waitFor(() => expect(find('#name')).not.toBeNull());
    await TestBed.inject(ApplicationRef).whenStable();
  }

  function type(id: string): void {
    find<HTMLInputElement>(`#${id}`).value = 'text';
    // Setting `value` from code fires no event, and without one the form control would keep its
    // old value.
    find(`#${id}`).dispatchEvent(new Event('input'));
  }

  async function pressSave(): Promise<void> {
    find('button[type=submit]').click();
    await settle();
  }

  beforeEach(() => {
    // The mock is shared, so calls and prepared answers of one test would otherwise leak into the
    // next.
    send.mockReset();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });

  it('opens once, on its first field, which shows no error for merely being left', async () => {
    void open();
    // The second call resolves at once with undefined, while the first dialog is still open.
    expect(await open()).toBeUndefined();
    await settle();
    expect(document.querySelectorAll('app-dialog-frame').length).toBe(1);
    // The focus goes past the text, which is read out all the same.
    const description = find('[role=dialog]').getAttribute('aria-describedby');
    expect(find(`#${description}`).textContent).toBe('Everybody sees it.');
    expect(find('mat-form-field').className).toContain('appearance-outline');
    // Moving from one field to the other leaves the required name empty. The frame marks the
    // untouched form as unvisited again on focusout, so no error may appear.
    find('#name').focus();
    find('#code').focus();
    await settle();
    expect(find('mat-error')).toBeNull();
  });

  it('sends nothing while invalid, focuses what is missing, and asks before it drops the text', async () => {
    void open();
    await settle();
    type('name');
    await pressSave();
    expect(send).not.toHaveBeenCalled();
    // The name is filled, so the code is the first invalid field.
    expect(document.activeElement?.id).toBe('code');
    // The first answer declines and leaves the form dialog open with its text; the second agrees,
    // and both dialogs go.
    for (const answer of [undefined, true]) {
      document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      const dialogs = TestBed.inject(MatDialog);
      // The second open dialog is the question about unsaved text, on top of the form.
      await vi.waitFor(() => expect(dialogs.openDialogs).toHaveLength(2));
      expect(find<HTMLInputElement>('#name').value).toBe('text');
      dialogs.openDialogs[1].close(answer);
      await vi.waitFor(() => expect(dialogs.openDialogs).toHaveLength(answer ? 0 : 1));
    }
  });

  it('explains a failure, clears it on the next try, and ignores a second press', async () => {
    const result = open();
    await settle();
    type('name');
    type('code');
    send.mockRejectedValueOnce(new HttpErrorResponse({ status: 409, error: { message: 'ETAKEN' } }));
    await pressSave();
    await vi.waitFor(() => expect(find('[role=alert]').textContent).toContain('taken'));

    let respond!: (id: string) => void;
    // A promise that stays pending until `respond` is called keeps the submission busy.
    send.mockReturnValueOnce(new Promise((resolve) => (respond = resolve)));
    await pressSave();
    await pressSave();
    // One call for the failed try and one for the retry; the second press while busy adds none.
    expect(send).toHaveBeenCalledTimes(2);
    expect(find('[role=alert]')).toBeNull();
    // A busy frame is locked, so it offers no way to close it.
    expect(find('.close')).toBeNull();
    respond('7');
    expect(await result).toBe('7');
  });

  it('asks before it sends again what may have arrived', async () => {
    void open();
    await settle();
    type('name');
    type('code');
    // A 504 leaves open whether the server carried out the write, unlike the 409 above, after
    // which a retry goes out without a question.
    send.mockRejectedValue(new HttpErrorResponse({ status: 504 }));
    await pressSave();
    const dialogs = TestBed.inject(MatDialog);
    for (const [agrees, calls] of [
      [undefined, 1],
      [true, 2],
    ] as const) {
      await pressSave();
      await vi.waitFor(() => expect(dialogs.openDialogs).toHaveLength(2));
      // Holds in both rounds: pressing save only brings up the question, and the second request
      // waits for the yes.
      expect(send).toHaveBeenCalledOnce();
      dialogs.openDialogs[1].close(agrees);
      await vi.waitFor(() => expect(dialogs.openDialogs).toHaveLength(1));
      await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(calls));
    }
  });

  it('is released while a response is long in coming, and still takes it', async () => {
    const result = open();
    await settle();
    type('name');
    type('code');
    let respond!: (id: string) => void;
    send.mockReturnValueOnce(new Promise((resolve) => (respond = resolve)));
    await pressSave();
    // Stands for a write whose answer is overdue. It emits no value; only its completion matters,
    // which ends the overdue state.
    const write = new Subject<never>();
    expect(find('.close')).toBeNull();
    TestBed.inject(SILENT_WRITES).next(write);
    await settle();
    // While the write is overdue the user is told that the outcome is unknown and may close the
    // dialog, but the text stays.
    expect(find('[role=alert]').textContent).toContain(outcomeUnknownKey);
    expect(find('.close')).not.toBeNull();
    expect(find<HTMLInputElement>('#name').value).toBe('text');
    write.complete();
    await settle();
    // Once the write has completed the alert goes and the frame locks again, because `send` itself
    // is still pending. Its late answer then closes the dialog as usual.
    expect(find('[role=alert]')).toBeNull();
    expect(find('.close')).toBeNull();
    respond('7');
    expect(await result).toBe('7');
  });
});

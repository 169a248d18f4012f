/*
 * Runs record editors against a record held in memory, where a test plays the colleague by
 * changing that record behind the open form. One page keeps a single form and serves the cases of
 * merging, asking and failing; the other replaces its form to show other values and serves records
 * with missing fields. A test lets the page load, enters values and saves, then compares the
 * record with the form.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { MatDialog } from '@angular/material/dialog';
import { provideTranslateService } from '@ngx-translate/core';
import { defer, of, throwError } from 'rxjs';
import { Refused, StillEditing } from '@core/requests/api-error';
import { dialogThatClosesWith } from '@shared/dialogs/testing/open-dialog-ref';
import { isSame } from './changes';
import { recordEditor } from './record-editor';

const platform = { record: { name: 'Alpha', town: 'Vigo', jerseys: 2 }, isDown: false };

@Component({ template: '' })
class PageComponent {
  readonly dialogs = inject(MatDialog);
  readonly form = new FormGroup({
    name: new FormControl('', { nonNullable: true }),
    town: new FormControl('', { nonNullable: true }),
  });
  readonly club = recordEditor('club', {
    // `defer` looks at `platform` at each read, so the read before a save meets what a test has
    // changed since. The spread hands out a copy, which later changes to `platform.record` do not
    // reach.
    load: () => defer(() => (platform.isDown ? throwError(() => new Error('down')) : of({ ...platform.record }))),
    form: this.form,
    values: ({ name, town }) => ({ name, town }),
    labels: { name: 'Name', town: 'Town' },
  });

  save(): Promise<object> {
    return this.club.save((values, present) => {
      // The form does not hold `jerseys`, so its present value survives only through `present`.
      platform.record = { ...present!, ...values };
      return of(platform.record);
    });
  }
}

const settle = async () => {
  // The editor reads again from a timer that it sets after a save, so waiting for promises alone
  // would not get that far.
  await new Promise((resolve) => setTimeout(resolve, 5));
  TestBed.tick();
};

/** Somebody has the form open, in which they type a name, and a colleague has saved these changes meanwhile. */
async function openPage(theirs: Partial<typeof platform.record>): Promise<PageComponent> {
  // The tests share this object, and one leaves `isDown` true.
  Object.assign(platform, { record: { name: 'Alpha', town: 'Vigo', jerseys: 2 }, isDown: false });
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const page = TestBed.createComponent(PageComponent).componentInstance;
  // Typing must wait for the first read, which would otherwise overwrite it, as nothing counts as
  // changed until then.
  await settle();
  page.form.patchValue({ name: 'Beta' });
  Object.assign(platform.record, theirs);
  return page;
}

it('sends the whole record with what both have changed, and then shows it', async () => {
  const page = await openPage({ town: 'Lugo', jerseys: 3 });
  expect(await page.save()).toEqual({ name: 'Beta', town: 'Lugo', jerseys: 3 });
  expect(page.form.getRawValue()).toEqual({ name: 'Beta', town: 'Lugo' });
  expect(page.club.isChanged()).toBe(false);
});

it.each([
  ['at once', () => Promise.resolve()],
  ['later', settle],
])(
  'keeps what is typed during a save, and says so, which another save %s sends without a question',
  async (_, wait) => {
    const page = await openPage({ town: 'Lugo' });
    const asked = vi.spyOn(page.dialogs, 'open');
    const saving = page.save();
    // `save` has copied the form before its first wait, so it sends Beta while the form already
    // holds Gamma.
    page.form.patchValue({ name: 'Gamma' });
    await expect(saving).rejects.toEqual(new Refused('global.state.typed_meanwhile'));
    expect(platform.record).toMatchObject({ name: 'Beta', town: 'Lugo' });
    // The platform stores texts in its own way.
    platform.record.name = 'BETA';
    // At once, the editor has no stored values yet and takes the BETA that the second save reads
    // as its base. After `settle` it has read BETA already. Either way BETA does not pass for a
    // colleague's change.
    await wait();
    expect(page.form.value.name).toBe('Gamma');
    await page.save();
    expect(platform.record).toMatchObject({ name: 'Gamma', town: 'Lugo' });
    expect(asked).not.toHaveBeenCalled();
  },
);

it('does not ask about what the user has sent without getting a response', async () => {
  const page = await openPage({});
  const asked = vi.spyOn(page.dialogs, 'open');
  const lost = page.club.save((values, present) => {
    platform.record = { ...present!, ...values };
    return throwError(() => new HttpErrorResponse({ status: 0 }));
  });
  await expect(lost).rejects.toBeInstanceOf(HttpErrorResponse);
  page.form.patchValue({ name: 'Gamma' });
  // The platform holds Beta where the editor first read Alpha, which would clash with Gamma. Beta
  // equals what was sent, so it counts as the user's own.
  await page.save();
  expect(platform.record.name).toBe('Gamma');
  expect(asked).not.toHaveBeenCalled();
});

it.each([
  ['own', { name: 'Beta', town: 'Lugo' }],
  ['theirs', { name: 'Delta', town: 'Lugo' }],
  [undefined, { name: 'Delta', town: 'Lugo' }],
])('asks about what both have changed: %s', async (choice, expected) => {
  const page = await openPage({ name: 'Delta', town: 'Lugo' });
  const asked = vi.spyOn(page.dialogs, 'open').mockReturnValue(dialogThatClosesWith(of(choice)));
  const saving = page.save();
  if (choice) await saving;
  else await expect(saving).rejects.toBeInstanceOf(StillEditing);
  // Only the name is asked about, as Alpha became Beta here and Delta there, while Lugo is merged
  // silently. No translations are loaded, so the key stands in place of the sentence.
  expect(asked.mock.calls[0][1]!.data).toEqual(['Name: module.shared.dialog.both_changed.values']);
  expect(platform.record).toMatchObject(expected);
  expect(page.form.value.name).toBe(choice ? expected.name : 'Beta');
});

it('says that nothing was sent if the record cannot be read before the save', async () => {
  const page = await openPage({});
  platform.isDown = true;
  await expect(page.save()).rejects.toThrow('down');
  // The failed read ends the save before it calls `send`.
  expect(platform.record.name).toBe('Alpha');
  expect(page.club.isChanged()).toBe(true);
});

interface Notice {
  text?: string | null;
  day?: string | null;
  isShown?: boolean | null;
}

const noticeForm = ({ text, day, isShown }: Notice) =>
  new FormGroup({
    text: new FormControl(text ?? '', { nonNullable: true }),
    day: new FormControl(day ?? null, { nonNullable: true }),
    isShown: new FormControl(isShown ?? true, { nonNullable: true }),
  });

/** To show other values, its form is built anew. */
@Component({ selector: 'app-rebuilt-page', template: '' })
class RebuiltPageComponent {
  static notice: Notice;
  readonly form = signal(noticeForm({}));
  readonly notice = recordEditor('club', {
    // The id keeps a notice without members from being an empty record, which the editor treats as
    // a 404.
    load: () => defer(() => of({ id: '1', ...RebuiltPageComponent.notice })),
    form: {
      getRawValue: () => this.form().getRawValue(),
      patchValue: (changes) => {
        const values = { ...this.form().getRawValue(), ...changes };
        if (!isSame(values, this.form().getRawValue())) this.form.set(noticeForm(values));
      },
      control: () => this.form(),
    },
    values: ({ text, day, isShown }) => ({ text, day, isShown }),
  });

  save(): Promise<unknown> {
    return this.notice.save((values) => of((RebuiltPageComponent.notice = values)));
  }
}

it.each<[string, Notice, Notice]>([
  ['a whole record', { text: 'A', day: '2026-05-01', isShown: true }, { text: 'A', day: '2026-05-01', isShown: true }],
  ['one that lacks all', {}, { text: '', day: null, isShown: false }],
  ['one with null in all', { text: null, day: null, isShown: null }, { text: '', day: null, isShown: false }],
])('shows %s, and keeps what is emptied then', async (_, stored, shown) => {
  RebuiltPageComponent.notice = stored;
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const page = TestBed.createComponent(RebuiltPageComponent).componentInstance;
  await settle();
  expect(page.form().getRawValue()).toEqual(shown);
  const emptied = { text: '', day: null, isShown: false };
  // In the first case the form was rebuilt with 2026-05-01 as the default of `day`. A stored null
  // must still show as null, which holds because the editor takes its blank values once, from the
  // form before that.
  for (const text of ['', 'B', '']) {
    page.form().setValue({ ...emptied, text });
    await page.save();
    expect(RebuiltPageComponent.notice).toEqual({ ...emptied, text });
    await settle();
    expect(page.form().getRawValue()).toEqual({ ...emptied, text });
    expect(page.notice.isChanged()).toBe(false);
  }
});

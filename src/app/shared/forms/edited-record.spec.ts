/*
 * Tests what `editedRecord` does with the form when a page reopens its record after a save. The
 * `platform` object plays the server, and the tests change it between reads. `saveName` brings a
 * page to the moment after a save; the test then calls `reopen`, waits with `settle`, and checks
 * what `changes` would send next.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { of, throwError } from 'rxjs';
import { editedRecord } from './edited-record';

const platform = { record: { name: 'Alpha', town: 'Vigo' }, isDown: false };

@Component({ template: '' })
class PageComponent {
  readonly form = new FormGroup({
    name: new FormControl('', { nonNullable: true }),
    town: new FormControl('', { nonNullable: true }),
  });
  readonly club = editedRecord('club', {
    load: () => (platform.isDown ? throwError(() => new Error('down')) : of({ ...platform.record })),
    fill: (club) => this.form.reset(club),
    body: () => this.form.getRawValue(),
  });
}

/**
 * The timeout gives the resource time to load. The tick then runs the effect that fills the form.
 */
const settle = async () => {
  await new Promise((resolve) => setTimeout(resolve));
  TestBed.tick();
};

describe('a page that stays open after its save', () => {
  async function saveName(): Promise<PageComponent> {
    // The tests share `platform`, so it is reset before the page loads.
    Object.assign(platform, { record: { name: 'Alpha', town: 'Vigo' }, isDown: false });
    const page = TestBed.createComponent(PageComponent).componentInstance;
    await settle();
    page.form.patchValue({ name: 'Beta' });
    // This call also stands for the save: `changes` keeps the body as sent, and `reopen` compares
    // with that. Without it, "Beta" would still count as unsaved and the form would not be
    // refilled.
    expect(page.club.changes()).toEqual({ name: 'Beta' });
    platform.record = { name: 'Beta', town: 'Lugo' };
    return page;
  }

  it('shows what somebody else has changed, and sends none of it', async () => {
    const page = await saveName();
    page.club.reopen();
    await settle();
    expect(page.form.getRawValue()).toEqual({ name: 'Beta', town: 'Lugo' });
    expect(page.club.changes()).toEqual({});
  });

  it('keeps what was typed during the save, and sends only that next time', async () => {
    const page = await saveName();
    // The form now differs from what was sent, so the new record is not filled in: the town stays
    // "Vigo", and "Lugo" is neither shown nor sent back.
    page.form.patchValue({ name: 'Gamma' });
    page.club.reopen();
    await settle();
    expect(page.club.changes()).toEqual({ name: 'Gamma' });
  });

  it('sends only the changes also if the record could not be read again', async () => {
    const page = await saveName();
    // The failed read leaves the resource without a value, but `reopen` has already taken the sent
    // body as stored, so "Beta" is not sent twice.
    platform.isDown = true;
    page.club.reopen();
    await settle();
    page.form.patchValue({ town: 'Lalín' });
    expect(page.club.changes()).toEqual({ town: 'Lalín' });
  });
});

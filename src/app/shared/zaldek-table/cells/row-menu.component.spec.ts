/*
 * Opens real row menus through the Material harness and checks the order of entries, which clicks
 * run them, and when a change is announced. Each test configures its own module and sets `actions`
 * as a parent would, so the input's transform and the component's effect take part.
 */
import { LiveAnnouncer } from '@angular/cdk/a11y';
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { TestBed } from '@angular/core/testing';
import { MatMenuHarness } from '@angular/material/menu/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { RowMenuComponent } from './row-menu.component';

describe('RowMenuComponent', () => {
  it('lists dangerous entries last, and runs an entry once if it is clicked twice', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
    const fixture = TestBed.createComponent(RowMenuComponent);
    const copy = vi.fn();
    fixture.componentRef.setInput('actions', [
      { text: 'remove', icon: '', danger: true },
      { text: 'copy', icon: '', run: copy },
      false,
      { text: 'hide', icon: '' },
    ]);
    const menu = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatMenuHarness);
    await menu.open();
    const entries = Array.from(document.querySelectorAll<HTMLElement>('[mat-menu-item], mat-divider'));
    // The `false` entry is gone, and the divider, which has no text, stands third, between 'hide'
    // and 'remove'.
    expect(entries.map((entry) => entry.textContent.trim())).toEqual(['copy', 'hide', '', 'remove']);
    // Clicks the elements directly, so that the second click follows at once, while the closing
    // menu is still in the document.
    entries[0].click();
    entries[0].click();
    expect(copy).toHaveBeenCalledOnce();
  });

  it('lets the keys reach the reason why an entry is disabled, but runs nothing', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
    const fixture = TestBed.createComponent(RowMenuComponent);
    const remove = vi.fn();
    fixture.componentRef.setInput('actions', [
      { text: 'remove', icon: '', disabled: true, hint: 'in use', run: remove },
    ]);
    const menu = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatMenuHarness);
    await menu.open();
    const [entry] = await menu.getItems();
    await entry.focus();
    // The entry takes the focus although it is disabled, and its text includes the hint.
    expect(document.activeElement?.textContent).toContain('in use');
    await entry.click();
    expect(remove).not.toHaveBeenCalled();
  });

  it('tells that a row was changed once the entry that did it has given way to another', async () => {
    TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
    const announce = vi.spyOn(TestBed.inject(LiveAnnouncer), 'announce').mockResolvedValue();
    const fixture = TestBed.createComponent(RowMenuComponent);
    // Each call passes a new array, so the effect runs again even if the text is the same as
    // before.
    const offer = (text: string) => fixture.componentRef.setInput('actions', [{ text, icon: '' }]);
    offer('hide');
    const menu = await TestbedHarnessEnvironment.loader(fixture).getHarness(MatMenuHarness);
    await menu.open();
    await menu.clickItem({ text: 'hide' });
    // The list was loaded again before the change.
    offer('hide');
    // 'hide' is still on offer, so the component goes on waiting and announces nothing.
    await fixture.whenStable();
    expect(announce).not.toHaveBeenCalled();
    // 'show' replaces 'hide', which triggers the announcement and forgets the entry that was run.
    // The return of 'hide' must then not cause a second one.
    for (const text of ['show', 'hide']) {
      offer(text);
      await fixture.whenStable();
    }
    // Polls, because the announcement may come after the fixture is stable.
    await vi.waitFor(() => expect(announce).toHaveBeenCalledOnce());
  });
});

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
    expect(entries.map((entry) => entry.textContent.trim())).toEqual(['copy', 'hide', '', 'remove']);
    entries[0].click();
    entries[0].click();
    expect(copy).toHaveBeenCalledOnce();
  });
});

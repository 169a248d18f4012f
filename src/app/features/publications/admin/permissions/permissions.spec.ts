/*
 * Tests the role grid, the two permission columns, the merging of user and role settings, and the
 * dialog that saves a user's settings. The first three work on plain functions and signals; the
 * last renders the dialog with a fake API that logs its calls.
 */
import { TestbedHarnessEnvironment } from '@angular/cdk/testing/testbed';
import { Component, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButtonHarness } from '@angular/material/button/testing';
import { MatDialogHarness } from '@angular/material/dialog/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { RolePermissions, UserPermissionsEntry } from '@core/records';
import { openDialog } from '@shared/dialogs/open-dialog';
import { PlacedPermissions } from './placed-permissions';
import { gridOf, permissionsOf, switchesOf } from './role-grid';
import { userRows } from './user-permission-row';
import { UserPermissionsDialogComponent } from './user-permissions-dialog.component';

@Component({ template: '' })
class PageComponent {}

it('never lets fans, players, guardians and members notify, whatever the platform says', () => {
  const all = { ACC: true, EDI: true, COA: true, COO: true, TUT: true, PLA: true, MEM: true, FAN: true };
  // COM is left out on purpose: a permission that the platform doesn't send must come back as
  // false for every role.
  const grid = gridOf({ PUB: all, NTF: all } as RolePermissions);
  // The first grid row is PUB, so only that permission changes for FAN. NTF is false for FAN
  // anyway, along with TUT, PLA and MEM, although the input says true.
  grid[0].FAN.isOn.set(false);
  expect(permissionsOf(switchesOf(grid))).toEqual({
    PUB: { ...all, FAN: false },
    COM: Object.fromEntries(Object.keys(all).map((role) => [role, false])),
    NTF: { ...all, TUT: false, PLA: false, MEM: false, FAN: false },
  });
});

it('moves the selected permissions of one column into the other', () => {
  const placed = new PlacedPermissions([
    { code: 'NTF', allow: true },
    { code: 'PUB', allow: true },
    { code: 'COM', allow: false },
  ]);
  placed.select(placed.allowed()[0]);
  // Ignored, since NTF from the allowed column is already selected. Were it accepted, COM would
  // move to the allowed column below.
  placed.select(placed.blocked()[0]);
  placed.invert();
  expect(placed.allowed().map(({ code }) => code)).toEqual(['PUB']);
  // NTF comes after COM because invert appends what it moves to the end.
  expect(placed.blocked().map(({ code }) => code)).toEqual(['COM', 'NTF']);
  placed.takeOut(placed.blocked()[0]);
  expect(placed.available()).toEqual(['COM']);
});

describe('a person’s own settings', () => {
  // Covers the three cases: PUB is set against the role, COM has no setting of its own, and NTF is
  // granted although the role lacks it.
  const entry: UserPermissionsEntry = {
    user: { id: '7', first_name: 'Ana', last_name: '', username: 'ana', birthdate: '1990-01-01' },
    rolePermission: { PUB: true, COM: true, NTF: false },
    userPermission: { PUB: false, NTF: true },
  };

  it('stand over those of their role, which cannot be switched here', () => {
    // The same person is passed twice and must yield a single row.
    const [row, ...others] = userRows([entry, entry]);
    expect(others).toEqual([]);
    // Each pair is [isOn, isFixed]. PUB and NTF take the user's value and can be switched; COM
    // shows the role's true and is fixed.
    expect([row.PUB, row.COM, row.NTF].map(({ isOn, isFixed }) => [isOn(), isFixed])).toEqual([
      [false, false],
      [true, true],
      [true, false],
    ]);
  });

  it('are taken away first and written then; after a failure the dialog stays open', async () => {
    const calls: string[] = [];
    let isDown = true;
    // A colleague has blocked the comments since the list was loaded.
    const present = { ...entry, userPermission: { ...entry.userPermission, COM: false } };
    // Both writing methods log when they are called, so the log gives the order of the requests.
    // Only editing fails while isDown is true; deleting succeeds throughout.
    const api: Partial<ApiUsersService> = {
      getUsersPermissions: () => of([present]),
      deleteUserPermisions: (user, code) => of(calls.push(`delete ${code} of ${user}`)) as never,
      editUserPermisions: ({ allow }, code) => {
        calls.push(`${code} ${allow}`);
        return isDown ? throwError(() => new Error('500')) : of({});
      },
    };
    // No translations are loaded, so labels and messages appear as their keys, which the selectors
    // and expectations below rely on.
    TestBed.configureTestingModule({
      providers: [provideRouter([]), provideTranslateService(), { provide: ApiUsersService, useValue: api }],
    });
    // The dialog is attached outside the page component's element, so the harness has to search
    // from the document root.
    const loader = TestbedHarnessEnvironment.documentRootLoader(TestBed.createComponent(PageComponent));
    // Not awaited here, because the promise settles only when the dialog closes, which happens
    // after the second save.
    const saved = openDialog(TestBed.inject(Injector), UserPermissionsDialogComponent, userRows([entry])[0]);
    const button = (selector: string) => loader.getHarness(MatButtonHarness.with({ selector }));
    const save = async () => (await button('mat-dialog-actions [matButton=filled]')).click();
    await (await button('[aria-label="global.common.remove: global.permissions.PUB"]')).click();
    await (await button('[aria-label="global.common.remove: global.permissions.NTF"]')).click();
    // NTF was allowed, so it is first removed and then placed again as blocked; PUB is only
    // removed.
    await (await button('[aria-label="module.publications.block: global.permissions.NTF"]')).click();
    await save();
    // PUB is deleted, whereas NTF is simply written with its new value. COM appears in neither
    // call, so the colleague's block stays untouched. splice also empties the log.
    expect(calls.splice(0)).toEqual(['delete PUB of 7', 'NTF false']);
    expect(await (await loader.getHarness(MatDialogHarness)).getText()).toContain('error_saving_permissions');
    isDown = false;
    await save();
    // The second attempt runs with the same placements still in the dialog, which shows that the
    // failure didn't discard them.
    expect(await saved).toEqual({ saved: true });
  });
});

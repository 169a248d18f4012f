/*
 * Checks how the role page reacts when the server refuses to validate its link. Each row makes
 * `acceptMailValidation` fail with one code and status, then compares the text shown and the
 * navigations made, and rules out both the success icon and an open dialog.
 */
import { HttpErrorResponse, provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { throwError } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiUsersService } from '@communications/api-users.service';
import { LinkToken } from '@core/services/link-token.service';
import UserRegistrationRolComponent from './user-registration-rol.component';

describe('UserRegistrationRolComponent', () => {
  it.each([
    ['EEXPIREDTOKEN', 401, 'global.state.link_renewed', []],
    ['ENOTVALIDATERESETPASSWORD', 401, 'global.validator.expiredToken', []],
    ['EINTERNAL', 500, 'global.state.load_failed', []],
    ['EUSERUNDERAGE', 401, '', [['/auth/user-validation', { queryParams: { mailValidatedMinor: true } }]]],
  ])('congratulates nobody whose link is answered with %s', async (message, status, text, pages) => {
    // With `focusId` and `role` the link carries a request of its own, so a valid link would open
    // the sign-in dialog at once.
    const snapshot = { queryParamMap: convertToParamMap({ tuserId: '7', focusId: '11', role: 'PLA' }) };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([]),
        provideTranslateService(),
        { provide: ActivatedRoute, useValue: { snapshot } },
      ],
    });
    // Has to precede `createComponent`, because the component reads the token in a field
    // initializer.
    TestBed.inject(LinkToken).put('user-rol', 'secret');
    const navigate = vi.spyOn(TestBed.inject(GlobalVars), 'navigate').mockResolvedValue(true);
    const refusal = new HttpErrorResponse({ status, error: { message } });
    const validate = vi.spyOn(TestBed.inject(ApiUsersService), 'acceptMailValidation');
    validate.mockReturnValue(throwError(() => refusal));

    const fixture = TestBed.createComponent(UserRegistrationRolComponent);
    await fixture.whenStable();
    expect(validate).toHaveBeenCalledWith({ id: '7', token: 'secret' });
    // Every string contains the empty one, so the under-age row is really decided by its
    // navigation below.
    expect(fixture.nativeElement.textContent).toContain(text);
    expect(fixture.nativeElement.querySelector('.fa-circle-check')).toBeNull();
    expect(document.querySelector('mat-dialog-container')).toBeNull();
    // Compares the full list of calls, so `[]` demands that no navigation took place.
    expect(navigate.mock.calls).toEqual(pages);
  });
});

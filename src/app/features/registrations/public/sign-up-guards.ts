import { inject } from '@angular/core';
import { Router } from '@angular/router';
import type { CanActivateFn, UrlTree } from '@angular/router';
import { GlobalVars } from '@globals/globals.variable';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { RunningSignUp } from '../sign-up/running-sign-up.service';
import { readSignUpState, signUpPages } from '../sign-up/sign-up-address';
import type { SignUpAddressState } from '../sign-up/sign-up-address';

/** Returns the state of the second page, for a signed-in user or else for a new applicant. */
export function secondPageState({ ids, selected }: SignUpAddressState, userId?: Id): SignUpAddressState {
  return { selected, inscriptions: ids, logged: !!userId, ...(userId && { requestBody: { id: userId } }) };
}

export const optionsPageGuard: CanActivateFn = ({ fragment }) => {
  const state = readSignUpState(fragment);
  return (!!state?.selected && state.step === 2) || urlOf(signUpPages.list);
};

/** A signed-in user passes straight through, and leaves no entry in the history that would trap the back button. */
export const firstPageGuard: CanActivateFn = ({ fragment }) => {
  const state = readSignUpState(fragment);
  if (!state?.ids) return urlOf(signUpPages.list);
  const userId = signedInId();
  return !userId || urlOf(signUpPages.second, secondPageState(state, userId));
};

/** The applicant comes from the session or from this tab. A URL written for somebody else starts again. */
export const secondPageGuard: CanActivateFn = ({ fragment }) => {
  const state = readSignUpState(fragment);
  if (!state?.inscriptions) return urlOf(signUpPages.list);
  const userId = signedInId();
  const { newApplicant } = inject(RunningSignUp).record();
  const isOwn = state.logged ? !!userId && state.requestBody?.id === userId : !userId && !!newApplicant;
  return isOwn || urlOf(signUpPages.first, { ids: state.inscriptions, selected: state.selected, step: 3 });
};

function signedInId(): Id | undefined {
  const authService = inject(AuthService);
  return authService.isLoggedIn() ? authService.getMe()?.id : undefined;
}

function urlOf(page: string, state?: SignUpAddressState): UrlTree {
  const url = inject(Router).parseUrl(inject(GlobalVars).setLanguageInUrl(page));
  url.fragment = state ? JSON.stringify(state) : null;
  return url;
}

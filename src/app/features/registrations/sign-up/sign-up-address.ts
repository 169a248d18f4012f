import { computed, inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import type { Id } from '@core/records';

export const signUpPages = {
  list: '/registrations/public/list',
  options: '/registrations/public/request_inscription/select_options',
  first: '/registrations/public/request_inscription/1',
  second: '/registrations/public/request_inscription/2',
  inSitu: '/admin/registrations/list/insitu',
};

/** What the pages of a sign-up hand to each other, as JSON in the URL's fragment. It holds no personal data. */
export interface SignUpAddressState {
  /** Every registration that the sign-up covers: those in the basket, their mandatory children and the chosen options. */
  ids?: Id[];
  /** The registrations in the basket. */
  selected?: Id[];
  /** 2 on the options page, 3 on the first page, absent on the second. */
  step?: number;
  /** The `ids`, once they are final. */
  inscriptions?: Id[];
  /** The signed-in user for whom the URL was written. */
  requestBody?: { id?: Id };
  logged?: boolean;
}

/** Returns null unless the fragment is a JSON object. Anyone can write a URL, so malformed lists are dropped. */
export function readSignUpState(fragment: string | null | undefined): SignUpAddressState | null {
  try {
    const state = JSON.parse(fragment ?? '');
    if (typeof state !== 'object' || Array.isArray(state)) return null;
    return {
      ...state,
      ids: idsIn(state.ids),
      selected: idsIn(state.selected),
      inscriptions: idsIn(state.inscriptions),
    };
  } catch {
    return null;
  }
}

/** Follows the router's fragment, which differs from the window's while the admin area shows a tab. */
export function signUpState(): Signal<SignUpAddressState | null> {
  const fragment = toSignal(inject(ActivatedRoute).fragment);
  return computed(() => readSignUpState(fragment()));
}

export const sameIds = (a: readonly Id[] | undefined, b: readonly Id[] | undefined): boolean => a?.join() === b?.join();

function idsIn(list: unknown): Id[] | undefined {
  const isValid = Array.isArray(list) && list.length && list.every((id) => /^[\w-]+$/.test(String(id)));
  return isValid ? [...new Set(list.map(String))] : undefined;
}

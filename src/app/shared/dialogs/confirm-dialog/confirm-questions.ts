import type { WritableSignal } from '@angular/core';
import type { Id, PaymentMethodCode } from '@core/records';
import type { LeftOut } from '@shared/zaldek-table/selection-actions';
import { escapeHtml } from '@shared/text/escape-html';
import { otherKeys, ownKeyTypes } from './confirm-types';
import type { ConfirmType } from './confirm-types';

/** The questions about all selected rows of a list. The dialog broadcasts its type as an event and waits. */
export type WaitingQuestion =
  | `${'hide' | 'show'}-${'teams' | 'publications' | 'inscriptions' | 'tags' | 'banners'}`
  | `${'hide' | 'show' | 'remove'}-${'sponsors' | 'federations'}`
  | `${'hide' | 'show' | 'remove'}-publication-categories`
  | `remove-${'publications' | 'inscriptions' | 'pages' | 'tags' | 'banners' | 'sections' | 'transactions'}`
  | `${'accept' | 'reject'}-report`
  | `${'activate' | 'deactivate'}-sections`
  | `mark-as-${'paid' | 'unpaid' | 'pending'}`
  | `${'lock' | 'unlock' | 'delete'}-user-multiple`
  | `${'verify' | 'unverify'}-users`
  | 'duplicate-page'
  | 'reject-requests'
  | 'send-key-confirm';

declare module '@core/services/app.service' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface AppEvents extends Record<WaitingQuestion, null> {}
}

/** A box to tick that widens the action. The opener reads it once the user has agreed. */
export interface ConfirmOption {
  /** A catalogue key. */
  text: string;
  values?: Record<string, string>;
  isOn: WritableSignal<boolean>;
}

export interface ConfirmDialogData {
  type: ConfirmType;
  /** The name of the affected item, shown under a question that does not mention it. */
  subject?: string | null;
  /** The number of affected rows, shown under a question that does not mention it. */
  count?: number;
  /** The selected rows that the action does not apply to. */
  leftOut?: LeftOut;
  /** What the person should know before agreeing, already translated. */
  warning?: string;
  option?: ConfirmOption;
  /** The following names and figures fill the placeholders of some questions. */
  user?: string;
  numUsers?: number | { not: number; email: number };
  typeData?: string;
  name?: string;
  category?: string;
  showData?: { value: string; userName: string };
  /** True asks to link an external team to one of the club's teams; otherwise it asks to import it. */
  vinculate?: boolean;
  params?: { phantomName: string; teamClubName: string };
  /** The word that the person must type first. */
  validationValue?: string;
  /** Lists this person's pending movements with this method. */
  paymentMethod?: { code: PaymentMethodCode };
  userId?: Id;
  disableCancel?: boolean;
  /** On confirmation the dialog broadcasts its type on the bus and waits for "close-modal". */
  wait?: boolean;
}

export interface ConfirmQuestion {
  /** The catalogue key of an HTML text, or "". */
  key: string;
  /** The values for its placeholders, already escaped. */
  values: Record<string, string>;
}

export function questionOf(data: ConfirmDialogData): ConfirmQuestion {
  const { type } = data;
  const keys: Partial<Record<ConfirmType, string>> = {
    ...otherKeys,
    'phantom-teams': `module.shared.dialog.confirm.${data.vinculate ? 'link' : 'import'}-phantom`,
  };
  return {
    key: keys[type] ?? (ownKeyTypes.some((own) => own === type) ? `module.shared.dialog.confirm.${type}` : ''),
    values: Object.fromEntries(Object.entries(valuesOf(data)).map(([name, value]) => [name, escapeHtml(value)])),
  };
}

/** Returns whether the action deletes, rejects or blocks something, or gives away what the club may not want to give. */
export function isDestructive(type: ConfirmType): boolean {
  return (
    /(^|-)(delete|remove|reject|lock|merge|cancel)-/.test(type) ||
    ['accept-report', 'active-comment', 'add-doubtful-rol', 'user-sepa-delete'].includes(type)
  );
}

function valuesOf({ type, typeData, validationValue, showData, numUsers, ...data }: ConfirmDialogData) {
  const users: Record<string, string | undefined> = {
    'add-doubtful-rol': typeData,
    'add-rol': typeData,
    'confirm-delete-permissions': typeData,
    'delete-user-danger': validationValue,
    'stripe-purchase': showData?.userName,
  };
  const channels = typeof numUsers === 'object' ? numUsers : null;
  return {
    user: type in users ? users[type] : data.user,
    numUsers: channels ? '' : numUsers,
    numUsersNot: channels?.not,
    numUsersEmail: channels?.email,
    category: data.category,
    team: data.name ?? data.params?.teamClubName,
    phantom: data.params?.phantomName,
    value: showData?.value,
    validationWord: validationValue,
    type: typeData,
    typeData,
    player: typeData,
    coach: typeData,
    coordinator: typeData,
    tutor: typeData,
    supervised: typeData,
  };
}

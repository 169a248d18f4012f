import type { Id, PaymentMethodCode } from '@core/records';
import { escapeHtml } from '@shared/text/escape-html';

/** What lists ask about all chosen rows at once. The dialog then waits, and sends its type as an event. */
export type WaitingQuestion =
  | `${'hide' | 'show'}-${'teams' | 'publications' | 'inscriptions' | 'tags' | 'banners' | 'sponsors'}`
  | `${'hide' | 'show' | 'remove'}-publication-categories`
  | `remove-${'publications' | 'inscriptions' | 'pages' | 'tags' | 'banners' | 'sections' | 'sponsors' | 'transactions'}`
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

export interface ConfirmDialogData {
  /** The question. One that this file does not know shows the title and the buttons alone. */
  type: string;
  /** Names and figures that the question mentions; which one it takes depends on the question. */
  user?: string;
  numUsers?: number | { not: number; email: number };
  typeData?: string;
  name?: string;
  category?: string;
  showData?: { value: string; userName: string };
  /** Links an outside team to a team of the club, or else imports it. */
  vinculate?: boolean;
  params?: { phantomName: string; teamClubName: string };
  /** The word that the person must type first. */
  validationValue?: string;
  /** Lists this person's pending movements with this method. */
  paymentMethod?: { code: PaymentMethodCode };
  userId?: Id;
  disableCancel?: boolean;
  /** Says on the application's bus, under the type's name, that the person agrees, and waits for "close-modal". */
  wait?: boolean;
}

/** Questions whose text stands in the catalogue under their own name. */
const named = new Set(
  `accept-report activate-sections add-rol assign-team-multiple cancel-transaction confirm-delete-accounting
  confirm-notification-send confirm-sepa confirm-transaction continue-admin-registration deactivate-sections
  delete-accounting delete-banner delete-categories delete-coach delete-comment delete-competition
  delete-competition-team delete-content-page delete-coordinator delete-editor delete-game delete-group
  delete-inscription delete-member delete-menu-item delete-organization delete-payment delete-phase delete-player
  delete-publication delete-request-inscription delete-rule delete-superviser delete-team delete-team-fan
  delete-transaction delete-tutor delete-user delete-user-danger delete-user-from-category delete-user-multiple
  duplicate-page exit-validation fix-publication hide-banners hide-inscriptions hide-publication-categories
  hide-publications hide-sponsors hide-tags hide-teams lock-user lock-user-multiple manage-refund-transaction
  manage-unpay-transaction mark-as-paid mark-as-pending mark-as-unpaid reject-report remove-banners
  remove-inscriptions remove-pages remove-publication-categories remove-publications remove-sections remove-sponsors
  remove-tags remove-transactions report-comment report-publication send-key-confirm show-banners show-inscriptions
  show-publication-categories show-publications show-sponsors show-tags show-teams unfix-publication unlock-user
  unlock-user-multiple unpay-transaction unverify-users validate-admin-registration validate-request-inscription
  verify-users`.split(/\s+/),
);

const namedOtherwise: Record<string, string> = {
  'active-comment': 'module.shared.dialog.confirm.delete-comment',
  'confirm-delete-permissions': 'module.shared.dialog.confirm.delete-permissions',
  'confirm-delete-sepa-list': 'module.shared.dialog.confirm.delete-sepa-list',
  'confirm-reject-inscriptions': 'module.shared.dialog.confirm.confirm_reject_inscriptions',
  'delete-event': 'module.calendar.dialog.delete_event',
  'delete-healthcare': 'module.injuries.delete-healthcare',
  'delete-injury': 'module.injuries.delete-injury',
  'delete-injury-image': 'module.injuries.delete-injury-image',
  'delete-sponsor': 'module.shared.dialog.confirm.remove-sponsors',
  'delete-treatment': 'module.injuries.delete-treatment',
  'error-sending-new-password': 'module.user.error_sending_key',
  modify_payment_warning: 'module.registrations.payment.modify_payment_warning',
  'new-password-sent': 'module.user.key_sent',
  'reject-requests': 'module.shared.dialog.confirm.reject-requests-confirm',
  'send-confirm-mail-transaction': 'module.shared.dialog.send-confirm-mail-transaction',
  'send-confirm-transaction': 'module.shared.dialog.send-confirm-transaction',
  'send-key-all': 'module.user.send_key_all_confirm',
  'stripe-purchase': 'module.shared.dialog.confirm.validate-stripe-purchase',
};

/** Texts that are Spanish in every language. */
const spanish: Record<string, (data: ConfirmDialogData) => string> = {
  'delete-menu-item': () => '¿Seguro que quieres eliminar este enlace? Esta acción no se puede deshacer',
  'merge-teams': () => 'Estas seguro de que quieres fusionar estos equipos',
  'phantom-teams': ({ vinculate, params }) => {
    const { phantomName = '', teamClubName = '' } = params ?? {};
    return vinculate
      ? `¿Seguro que quieres vincular el equipo ${phantomName} a ${teamClubName}?`
      : `¿Seguro que quieres importar el equipo ${phantomName} bajo el nombre de ${teamClubName}?`;
  },
};

export interface ConfirmQuestion {
  /** A marked-up text of the catalogue, "" for none. */
  key: string;
  /** Fit to be put into it: escaped, and "" for what the opener did not say. */
  values: Record<string, string>;
  /** A plain text that follows it. */
  spanish: string;
}

export function questionOf(data: ConfirmDialogData): ConfirmQuestion {
  const { type } = data;
  return {
    key: namedOtherwise[type] ?? (named.has(type) ? `module.shared.dialog.confirm.${type}` : ''),
    values: Object.fromEntries(Object.entries(valuesOf(data)).map(([name, value]) => [name, escapeHtml(value)])),
    spanish: spanish[type]?.(data) ?? '',
  };
}

function valuesOf({ type, typeData, validationValue, showData, numUsers, ...data }: ConfirmDialogData) {
  const users: Record<string, string | undefined> = {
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
    team: data.name,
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

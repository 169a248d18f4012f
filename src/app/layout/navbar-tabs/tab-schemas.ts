/*
 * Defines the tab lists of the section tab bars, together with the modules and rights that each
 * tab depends on. Small builder functions make the groups that several sections share, and
 * `tabSchemas` joins them into lists keyed by section name. `GlobalTabsService` holds the result
 * and drops tabs whose `module` or `condition` fails; the bar then removes the ids hidden on the
 * page, resolves the links and loads the badge counts. The order within a list matters twice: it
 * is the order in the bar, and the first tab left is opened when the requested page belongs to a
 * hidden tab.
 */
import type { AuthService } from '@core/services/auth.service';
import type { ClubsService } from '@core/services/clubs.service';

/**
 * What the filter in `GlobalTabsService` needs to decide on a tab. The bar builds it once from its
 * injected services and uses it for named and custom lists alike. If null is passed instead, tabs
 * with a `module` or a `condition` are dropped and the others remain.
 */
export interface TabSchemaContext {
  /**
   * Read by `condition` functions such as `isStaff`; the module check does not use it.
   */
  authService: AuthService;
  /**
   * Asked through `hasActiveModule` for each tab that names a module, before that tab's
   * `condition` runs.
   */
  clubsService: ClubsService;
}

/** One tab of a section tab bar. */
export interface TabBarItem {
  /** The position in the bar. The bar sets it. */
  index: number;
  /** A path relative to the page that hosts the bar, or an absolute path in the application. */
  link: string;
  /** Spanish name, for screens that list the tabs themselves; the bar shows "global.navbar.navtabs." and the id. */
  title: string;
  /**
   * Must be unique within a list, since hidden tabs are matched by it and badge counts are keyed
   * by it. Other lists may use the same id with another link: `transactions` opens ./payment in
   * `memberOffice` but ./transactions in `userOffice`. The page title is built from it as well, so
   * a new id needs a translation. The id chevron-left also makes the bar navigate with the back
   * animation.
   */
  id: string;
  /** Query parameters of the link. */
  params: Record<string, string | number> | null;
  /** Club modules or club settings, of which at least one must be enabled. */
  module: string | string[] | null;
  /** Opens the page without changing the browser's URL. */
  skipChangeLocation: boolean;
  /**
   * Applies in addition to `module`, so both must pass. It runs only with a context and after the
   * module check has succeeded.
   */
  condition?: (context: TabSchemaContext) => boolean;
  /** What the tab's badge counts. */
  bubbleFunc?: 'inscriptionsPendingBubble' | 'inscriptionsPendingBubbleOne' | 'rolRequestsPendingBubble';
  /**
   * The bar fills this in on a copy of the tab, replacing any value set here. It is undefined for
   * a tab without `bubbleFunc`, and a count whose request fails becomes 0.
   */
  badge?: number;
}

/**
 * The settings that a list may vary when it calls `tab`. All are optional: a tab without them
 * passes the filter for everybody and has no badge.
 */
type Gate = Pick<Partial<TabBarItem>, 'module' | 'condition' | 'bubbleFunc'>;

/**
 * Makes a new object on every call, so lists that share a group do not share its tab objects. The
 * gate is spread last so that its `module` replaces the null default; spread earlier, it would be
 * overwritten and the tab would show without the module. Query parameters and `skipChangeLocation`
 * are not part of `Gate`, so a tab that needs other values must get them outside this function.
 */
const tab = (id: string, link: string, title: string, gate: Gate = {}): TabBarItem => ({
  index: 0,
  link,
  title,
  id,
  params: null,
  module: null,
  skipChangeLocation: false,
  ...gate,
});

/** Leads back to the list from which the record was opened. */
const back = (link: string) => tab('chevron-left', link, "<i class='fas fa-chevron-left'></i>");

/**
 * Lets club administrators and club editors through. In `clubNotifications`, a user who is neither
 * sees only the back tab and `notifications-users`.
 */
const isStaff = ({ authService }: TabSchemaContext) => authService.isClubAdministrator() || authService.isClubEditor();

/**
 * Used by the team, game, category and user lists. The id `albumes` and the link ./album differ: a
 * page hides the tab by its id, while the bar marks it as active by the last segment of its link.
 */
const media = () => [
  tab('photos', './photos', 'Fotos'),
  tab('albumes', './album', 'Álbumes'),
  tab('videos', './videos', 'Vídeos'),
];

/**
 * Opens the team lists. Without the competition module only the roster is left of these three. If
 * a page hides the roster, a visitor who asks for it is sent to games when the module is active,
 * and otherwise to the next tab that passes the filter.
 */
const team = () => [
  tab('roster', './roster', 'Plantilla'),
  tab('games', './games', 'Partidos', { module: 'competition' }),
  tab('standings', './standings', 'Clasificación', { module: 'competition' }),
];

/**
 * Extends `team` for running a team. With no module active it comes down to roster,
 * attendance-list and report. `navbarTeamAdminEdit` appends an edit tab and
 * `navbarTeamAdminEditCoach` uses the group as it is, so a tab added here appears in both.
 */
const teamOffice = () => [
  ...team(),
  tab('calendar', './calendar', 'Calendario', { module: 'calendar' }),
  tab('attendance-list', './attendance', 'Asistencia'),
  tab('report', './report', 'Informe'),
  tab('injuries', './injuries', 'Lesiones', { module: 'injuries' }),
];

/**
 * Shared by `navbarAdminUser` and `navbarAccountingUser`, which put different back tabs in front.
 * Transactions and payment are separate pages here, both tied to accounting. A club with neither
 * inscriptions nor accounting keeps personalData, contact, club and rol.
 */
const userOffice = () => [
  tab('personalData', './personalData', 'Datos personales'),
  tab('contact', './contact', 'Contacto'),
  tab('club', './club', 'Club'),
  tab('registrations', './registrations', 'Inscripciones', { module: 'inscriptions' }),
  tab('transactions', './transactions', 'Movimientos', { module: 'accounting' }),
  tab('payment', './payment', 'Información de pago', { module: 'accounting' }),
  tab('rol', './rol', 'Roles y equipos'),
];

/**
 * None of these tabs has a gate, so they do not depend on the club's modules. The group is the
 * whole of `navbarAdminDataBaseUserCoach` and the start of two longer lists. A tab meant only for
 * the longer ones belongs in `memberOffice`, or the coach's list would gain it too.
 */
const memberSheet = () => [
  tab('general', './general', 'Resumen'),
  tab('personalData', './personalData', 'Datos personales'),
  tab('userTeamData', './teams', 'Datos deportivos'),
  tab('medical', './medical', 'Datos Médicos'),
];

/**
 * Follows `memberSheet` in the two longer member lists. The id `transactions` leads to the payment
 * page here, so hiding that id hides ./payment. With both modules off only `rol` remains.
 */
const memberOffice = () => [
  tab('registrations', './registrations', 'Inscripciones', { module: 'inscriptions' }),
  tab('transactions', './payment', 'Información de pago', { module: 'accounting' }),
  tab('rol', './rol', 'Roles y equipos'),
];

/**
 * Builds four lists from two choices. `editor` changes only the link of the edit tab, whose id
 * stays the same. `hasPrices` puts products before that tab and edit-prices after it, so false
 * leaves just registrations-all and edit. The price tabs accept either of two modules, while the
 * others need inscriptions: with accounting active and inscriptions blocked, true still gives
 * registrations-products and edit-prices, but false gives an empty list. The badge counts the
 * requests of the one registration whose id the bar receives in `params`.
 */
const registration = (editor: './edit' | './info', hasPrices: boolean) => [
  tab('registrations-all', './all', 'Recibidas', {
    module: 'inscriptions',
    bubbleFunc: 'inscriptionsPendingBubbleOne',
  }),
  ...(hasPrices
    ? [tab('registrations-products', './products', 'Productos', { module: ['accounting', 'inscriptions'] })]
    : []),
  tab('edit', editor, 'Editar', { module: 'inscriptions' }),
  ...(hasPrices
    ? [tab('edit-prices', './edit-prices', 'Editar Precios', { module: ['accounting', 'inscriptions'] })]
    : []),
];

/** The tabs of every section, keyed by the name that its screen passes to the bar. */
export const tabSchemas = (): Record<string, TabBarItem[]> => ({
  navbarInscripcionConfig: [
    tab('conditions', './conditions', 'Condiciones'),
    tab('email', './mails', 'Correos de inscripción'),
  ],
  navbarTeam: [
    ...team(),
    tab('publications', './publications', 'Publicaciones'),
    ...media(),
    tab('calendar', './calendar', 'Calendario', { module: 'calendar' }),
  ],
  navbarTeamAdmin: [
    ...team(),
    tab('calendar', './calendar', 'Calendario', { module: 'calendar' }),
    tab('publications', './publications', 'Publicaciones'),
    ...media(),
    tab('edit', './edit/basics', 'Editar'),
  ],
  navbarGame: [
    tab('statistics', './stadistics', 'Estadísticas'),
    tab('standings', './competition', 'Clasificación'),
    tab('map', './map', 'Localización'),
    tab('publications', './publications', 'Publicaciones'),
    ...media(),
  ],
  navbarCategory: [tab('all', './all', 'Todo'), ...media()],
  navbarUser: [
    tab('team', './teams', 'Equipos'),
    tab('games', './games', 'Partidos'),
    tab('publications', './posts', 'Publicaciones'),
    ...media(),
    tab('info', './info', 'Información'),
    tab('registrations', './registrations', 'Inscripciones', { module: 'inscriptions' }),
    tab('gaming', './gaming', 'Mis logros', { module: 'achievements' }),
    tab('calendar', './calendar', 'Calendario de Usuario', { module: 'calendar' }),
    tab('transactions', './transactions', 'Movimientos', { module: 'accounting' }),
  ],
  navbarPhotos: [tab('all-photos', './all', 'Todas las fotos'), tab('albumes', './album', 'Álbumes')],
  navbarGames: [tab('last-games', '', 'Últimos Partidos'), tab('next-games', '', 'Próximos Partidos')],
  navbarTeamAdminEdit: [...teamOffice(), tab('edit', './edit', 'Editar')],
  navbarTeamAdminEditCoach: teamOffice(),
  navbarAdminUser: [
    back('/admin/users/database'),
    ...userOffice(),
    tab('basics', './basics', 'Cuenta'),
    tab('privacity', './privacy', 'Privacidad'),
  ],
  navbarAdminDataBaseUser: [...memberSheet(), ...memberOffice(), tab('basics', './basics', 'Cuenta')],
  navbarAdminDataBaseUserCoach: memberSheet(),
  navbarAdminDataBaseUserCoachAccounting: [...memberSheet(), ...memberOffice()],
  navbarAdminDatabase: [
    tab('users', './full', 'Base de datos'),
    tab('categories', './categories', 'Categorías'),
    tab('rol_requests', './requests', 'Solicitudes de rol', { bubbleFunc: 'rolRequestsPendingBubble' }),
  ],
  navbarAccountingUser: [back('/admin/users/database/full'), ...userOffice()],
  navbarAdminClient: [
    back('/admin/accounting/clients/list/clients'),
    tab('contact', './contact', 'Contacto'),
    tab('transactions', './transactions', 'Movimientos', { module: 'accounting' }),
  ],
  navbarAdminBilling: [back('/admin/accounting/config'), tab('basics-billing', './general', 'Datos generales')],
  navbarViewUser: [
    back('../'),
    tab('general', './general', 'Resumen'),
    tab('personalData', './personalData', 'Datos personales'),
    tab('medical', './medical', 'Datos medicos'),
    tab('calendar', './calendar', 'Calendario', { module: 'calendar' }),
    tab('team', './teams', 'Equipos', { module: 'competition' }),
    tab('registrations', './registrations', 'Inscripciones', { module: 'inscriptions' }),
    tab('payment', './payment', 'Información de pago', { module: 'accounting' }),
    tab('basics', './basics', 'Cuenta'),
  ],
  navbarInscriptionsEdit: [
    tab('registrations-list', './list', 'Formularios de inscripción', { module: 'inscriptions' }),
    tab('registrations-pending', './requests/pending', 'Pendientes', {
      module: 'inscriptions',
      bubbleFunc: 'inscriptionsPendingBubble',
    }),
    tab('registrations-all', './requests/all', 'Recibidas', { module: 'inscriptions' }),
    tab('conditions', './requests/conditions', 'Condiciones', { module: 'inscriptions' }),
    tab('email', './requests/mail', 'Email', { module: 'inscriptions' }),
  ],
  navbarInscriptionEdit: registration('./edit', true),
  navbarInscriptionEditNoPrices: registration('./edit', false),
  navbarRequest: [
    tab('inscription', './info', 'Inscripción', { module: 'inscriptions' }),
    tab('payment-info', './payment-info', 'PaymentInfo', { module: ['accounting', 'inscriptions'] }),
    tab('transactions', './transactions', 'Movimientos', { module: ['accounting', 'inscriptions'] }),
  ],
  navbarInscriptionInfo: registration('./info', true),
  navbarInscriptionInfoNoPrices: registration('./info', false),
  publicationPermission: [
    tab('permission-rol', './role', 'Permisos por rol'),
    tab('permission-user', './user', 'Permisos por usuario'),
  ],
  clubEdit: [
    tab('general-data', './account', 'Datos del club'),
    tab('contact', './contact', 'Datos de contacto'),
    tab('social', './social', 'Redes sociales'),
  ],
  clubNotifications: [
    back('./listall'),
    tab('notifications-users', './users', 'Usuarios registrados'),
    tab('notifications-massive', './massive', 'A todos (App)', { condition: isStaff }),
  ],
  clubNotificationsList: [
    tab('notification-list-all', './listall', 'Usuarios registrados'),
    tab('notification-list-mail', './listmail', 'Usuarios registrados'),
    tab('notification-list-phone', './listphone', 'A todos (App)'),
  ],
  navbarClients: [tab('clients', './clients', 'Clientes/Proveedores'), tab('users', './users', 'Usuarios')],
  navbarOrganization: [
    tab('competitions', './competitions', 'Competiciones'),
    tab('rules', './rules', 'Reglas'),
    tab('info', './info', 'Información'),
  ],
  navbarCompetition: [
    tab('phases', './phase', 'Fases'),
    tab('team', './teams', 'Equipos'),
    tab('info', './info', 'Información'),
  ],
  navbarClubCompetitions: [
    tab('competitions', './', 'Competiciones'),
    tab('organizations', './organizations', 'Organizadores'),
  ],
  navbarTransactions: [
    tab('accounting-paid', './paid', 'Pagados'),
    tab('accounting-pending', './pending', 'Pendientes'),
    tab('accounting-unpaid', './unpaid', 'No Pagados'),
    tab('accounting-all', './all', 'Movimientos'),
  ],
  navbarTransactionsPositive: [
    tab('accounting-paid', './paid-positive', 'Pagados'),
    tab('accounting-pending', './pending-positive', 'Pendientes'),
    tab('accounting-unpaid', './unpaid-positive', 'No Pagados'),
    tab('accounting-all', './positive', 'Movimientos-pendientes'),
  ],
  navbarTransactionsNegative: [
    tab('accounting-paid', './paid-negative', 'Pagados'),
    tab('accounting-pending', './pending-negative', 'Pendientes'),
    tab('accounting-unpaid', './unpaid-negative', 'No Pagados'),
    tab('accounting-all', './negative', 'Movimientos-pendientes'),
  ],
  navbarBanners: [
    tab('bannersLeft', '../left', 'Lateral izquierdo'),
    tab('bannersRight', '../right', 'Lateral derecho'),
    tab('bannersTop', '../top', 'Superior'),
  ],
  navbarSponsor: [tab('sponsors-global', './list', 'Global'), tab('config', './config', 'Configuración')],
  navbarInjuriesAdmin: [
    tab('injuries-all', './list', 'Lista'),
    tab('injuries-injured', './list-injured', 'Lista'),
    tab('injuries-medical', './list-medical', 'Lista'),
    tab('injuries-recovered', './list-recovered', 'Lista'),
    tab('config', './config', 'Configuración'),
  ],
  navbarLopd: [
    tab('legal_notice', './legal_notice', 'Aviso Legal'),
    tab('privacy_policy', './privacy_policy', 'Política de privacidad'),
    tab('cookies', './cookies', 'Política de cookies'),
  ],
  navbarClient: [back('/admin/accounting/clients/list/clients')],
  navbarStore: [
    tab('registrations-list', '/admin/registrations/list', 'Formularios de inscripción', { module: 'inscriptions' }),
    tab('products', './products', 'Productos', { module: ['accounting', 'inscriptions'] }),
    tab('registrations-all', '/admin/registrations/requests', 'Recibidas', { module: 'inscriptions' }),
    tab('conditions', '/admin/registrations/config/conditions', 'Condiciones', { module: 'inscriptions' }),
  ],
  navbarAttendance: [
    tab('calendar', './calendar', 'Calendario'),
    tab('attendance-list', './list', 'Calendario'),
    tab('config', './config', 'Calendario'),
  ],
});

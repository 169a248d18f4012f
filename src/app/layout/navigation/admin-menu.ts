/*
 * Declares the administration menu as plain data: a list of links and of collapsible sections that
 * hold links. Nothing is filtered here. Each entry only states its conditions in `roles`, `module`
 * and `clubType`, and whoever reads the list must apply them to the user and the club. Conditions
 * on a section concern all its links, and a link's own `roles` narrow them further. The season
 * section names no roles, so each of its links has to name its own. The order of the array is the
 * order of the menu.
 */
import { accountingRoles, peopleOfficeRoles, teamOfficeRoles } from '@core/rights';
import type { NavigationItem } from './navigation-item';

/**
 * Every field is optional, so an entry passes only what differs from the plain case. The compiler
 * therefore does not notice a forgotten condition: a link without `roles` or `module` is simply
 * limited by nothing but its section.
 */
type Rest = Partial<NavigationItem>;

/**
 * Builds an entry that opens a page. `rest` is spread last, so a field in it would replace one of
 * the four set before it, and leaving it out adds nothing. The seasonTeams link, for example, gets
 * the `url` `/admin/teams/list` and, through `rest`, the `area` `/admin/teams` and its roles. The
 * id is used to look the entry up, for instance to put a number on it, so renaming one also means
 * changing the code that asks for it.
 */
const link = (id: string, title: string, url: string, rest?: Rest): NavigationItem => ({
  id,
  title,
  type: 'item',
  url,
  ...rest,
});
/**
 * Builds an entry that unfolds and has no `url` of its own. `children` comes after `rest`, so the
 * list given as the last argument always wins over one in `rest`, while `type` could still be
 * replaced. Its conditions are not copied to the children: a section for ADM and EDI with a link
 * for ADM alone shows an editor the section without that link.
 */
const section = (id: string, title: string, rest: Rest, children: NavigationItem[]): NavigationItem => ({
  id,
  title,
  type: 'collapse',
  ...rest,
  children,
});

/**
 * Builds one of the variants of the club section, which differ in title, club types and the name
 * of the sponsors link. All variants share the id `clubInfo` and the ids of their links, so their
 * `clubType` lists must not overlap; otherwise one club would get two entries with the same id. A
 * club of type KVO, for example, matches only the variant whose last link is titled as
 * federations. An editor sees just the settings link, because the other two are for ADM.
 */
const clubInfo = (title: string, clubType: NavigationItem['clubType'], sponsors: string): NavigationItem =>
  section('clubInfo', title, { icon: 'shield-alt', clubType, roles: ['ADM', 'EDI'] }, [
    link('clubSettings', 'global.navigation.general_info', '/admin/edit/settings'),
    link('configClubAdminSections', 'global.navigation.sections', '/admin/config/sections', { roles: ['ADM'] }),
    link('sponsorClubAdmin', sponsors, '/admin/sponsor', { roles: ['ADM'] }),
  ]);

/** The whole administration menu. Super administrators hold every role. */
export const adminMenu: readonly NavigationItem[] = [
  link('main menu', 'global.navigation.home', '/admin/home', {
    icon: 'tachometer-alt-fast',
    roles: ['ADM', 'ACC', 'COO', 'COA'],
  }),
  section('usersDatabase', 'global.navigation.data_base', { icon: 'users', roles: ['ADM', 'ACC'] }, [
    link('usersAll', 'global.common.users', '/admin/users/database', { area: '/admin/users' }),
    link('usersCategories', 'global.common.user-tags', '/admin/users/database/categories'),
    link('usersRoleRequests', 'global.navbar.navtabs.rol_requests', '/admin/users/database/requests', {
      module: 'roleRequestPermission',
    }),
  ]),
  section('season', 'global.navigation.season', { icon: 'running' }, [
    link('seasonTeams', 'global.navigation.teams', '/admin/teams/list', {
      area: '/admin/teams',
      roles: teamOfficeRoles,
    }),
    link('usersPlayers', 'global.navigation.players', '/admin/users/database/players', {
      roles: peopleOfficeRoles,
    }),
    link('usersCoaches', 'global.navigation.coaches', '/admin/users/database/coaches', { roles: ['ADM', 'COO'] }),
    link('usersCoordinators', 'global.navigation.coordinators', '/admin/users/database/coordinators', {
      roles: ['ADM', 'ACC'],
    }),
    link('trainings', 'global.navigation.trainings', '/admin/attendance/list', {
      area: '/admin/attendance',
      roles: ['ADM'],
    }),
    link('injuries', 'global.navigation.injuries', '/admin/injuries/list', {
      area: '/admin/injuries',
      module: 'injuries',
      roles: ['ADM', 'COO', 'COA'],
    }),
  ]),
  section('content', 'global.navigation.contents', { icon: 'newspaper', roles: ['ADM', 'EDI'] }, [
    link('publications', 'global.navigation.publications', '/admin/publications/list', { area: '/admin/publications' }),
    link('pages', 'global.navigation.pages', '/admin/content/pages/list', { area: '/admin/content/pages' }),
    link('banners', 'global.navigation.banners', '/admin/banners/left', { area: '/admin/banners' }),
    link('menu', 'global.navigation.menu', '/admin/content/menu/list'),
    link('categories', 'global.navigation.categories', '/admin/publications/categories'),
    link('publicationCommentList', 'global.title.reported_comments', '/admin/publications/commentList'),
  ]),
  link('notifications', 'global.navigation.notifications', '/admin/edit/notifications', {
    icon: 'bell',
    roles: ['ADM', 'EDI', 'COO', 'COA'],
  }),
  link('messages', 'global.navigation.messages', '/admin/messages', { icon: 'envelope-open', roles: ['ADM'] }),
  section(
    'accounting',
    'global.navigation.accounting',
    { icon: 'calculator', module: 'accounting', roles: accountingRoles },
    [
      link('resume', 'global.navigation.summary', '/admin/accounting/general'),
      link('transactions-all', 'global.navigation.transactions', '/admin/accounting/transactions/all', {
        area: '/admin/accounting/transactions',
      }),
      link('incomings', 'global.navigation.incomings', '/admin/accounting/transactions/paid-positive'),
      link('gastos', 'global.navigation.expenses', '/admin/accounting/transactions/paid-negative'),
      link('sepa', 'global.navigation.sepa-list', '/admin/accounting/sepa/list', { area: '/admin/accounting/sepa' }),
      link('clients', 'global.navigation.clients_providers', '/admin/accounting/clients/list', {
        area: '/admin/accounting/clients',
      }),
      link('config', 'global.navigation.config', '/admin/accounting/config', { area: '/admin/accounting/billing' }),
    ],
  ),
  section(
    'registrations',
    'global.navigation.registrations',
    { icon: 'clipboard-check', module: 'inscriptions', roles: ['ADM', 'ACC'] },
    [
      link('registrationsList', 'global.navbar.navtabs.registrations-list', '/admin/registrations/list', {
        area: '/admin/registrations',
      }),
      link('registrationsReceived', 'global.navbar.navtabs.registrations-all', '/admin/registrations/requests'),
      link('registrationsConfig', 'global.common.configuration', '/admin/registrations/config'),
    ],
  ),
  section(
    'competitions',
    'global.navigation.competitions',
    { icon: 'trophy', module: 'competition', roles: ['ADM', 'EDI'] },
    [
      link('competitions', 'global.navigation.competitions', '/admin/competitions/dashboard', {
        area: '/admin/competitions',
      }),
      link('competitionsGames', 'global.navigation.games', '/admin/competitions/games'),
      link('stadiumManagement', 'global.navigation.stadium_management', '/admin/stadium'),
      link('competitionConfig', 'global.navigation.config', '/admin/competitions/config', { roles: ['ADM'] }),
    ],
  ),
  section(
    'clubCalendar',
    'global.navigation.calendar',
    { icon: 'calendar-alt', module: 'calendar', roles: ['ADM', 'EDI'] },
    [
      link('calendarView', 'global.navigation.calendar', '/admin/calendar/view'),
      link('calendarSettings', 'global.navigation.config', '/admin/calendar/config', { roles: ['ADM'] }),
    ],
  ),
  clubInfo('global.navigation.club', ['CLB', 'ORG', 'FED'], 'global.navigation.sponsors'),
  clubInfo('global.navigation.campus', ['CMP'], 'global.navigation.sponsors'),
  clubInfo('global.navigation.tornali', ['KVO'], 'global.navigation.federations'),
  section('configClubSuperAdmin', 'global.navigation.config', { icon: 'cog', roles: ['ADM', 'EDI'] }, [
    link('configClubGeneral', 'global.navigation.general_config', '/admin/config/general', { roles: ['ADM'] }),
    link('clubDesign', 'global.navigation.customization', '/admin/edit/web'),
    link('publicationPermissionsRole', 'global.navigation.permission_management', '/admin/publications/permissions', {
      roles: ['ADM'],
    }),
    link('configClubSeo', 'global.navigation.seo_config', '/admin/config/seo'),
    link('lopdConfig', 'global.navigation.lopd_config', '/admin/config/lopd'),
    link('configClubSocial', 'global.navigation.social_networks_config', '/admin/social'),
    link('configRedirections', 'global.navigation.redirections_config', '/admin/config/urlRedirection'),
  ]),
  section('zaldek', 'Zaldek', { icon: 'trophy', roles: ['SDM'] }, [
    link('competitionsScraperOw', 'global.navigation.competition_scraper_ow', '/admin/competitions/scraper/optimal'),
    link('mergeTeams', 'module.competition.merge_teams', '/admin/competitions/mergeTeams'),
    link(
      'competitionsScraperFederatio',
      'module.competition.federatio_scraper',
      '/admin/competitions/scraper/federatio',
    ),
    link('competitionsScraper', 'global.navigation.competition_scraper', '/admin/competitions/scraper/competitions'),
    link('phasesScraper', 'global.navigation.phase_scraper', '/admin/competitions/scraper/phases'),
    link('groupsScraper', 'global.navigation.group_scraper', '/admin/competitions/scraper/groups'),
    link('teamsScraper', 'global.navigation.team_scraper', '/admin/competitions/scraper/teams'),
    link('SuperAdminClubManagement', 'global.navigation.club_creation', '/admin/sadmin'),
    link('stadiumListSDM', 'global.navigation.stadium_management_sdm', '/admin/stadium/sadmin'),
    link('configClubSuperAdminWordpress', 'global.navigation.wordpress_config', '/admin/config/settings'),
  ]),
];

import { checkList } from './list-layout.ts';

// One line for each list: the check is the same for all of them.
checkList('/es/admin/publications/list', { user: 'adm1' });
checkList('/ca/admin/publications/list', { user: 'adm2', club: '2' });
checkList('/es/admin/publications/categories', { user: 'adm1' });
checkList('/es/admin/publications/commentList', { user: 'adm1' });
checkList('/es/admin/publications/permissions/user', { user: 'adm1' });
checkList('/es/admin/publications/permissions', { user: 'adm1', grid: true });
checkList('/es/admin/messages', { user: 'adm2', club: '2' });
checkList('/es/admin/sadmin', { user: 'sdm' });
checkList('/es/admin/stadium', { user: 'adm1' });
checkList('/es/admin/config/sections', { user: 'adm1' });
checkList('/es/admin/config/urlRedirection', { user: 'adm1' });
checkList('/es/admin/users/database/full', { user: 'adm1', wide: true });
checkList('/ca/admin/users/database/advanced-list', { user: 'adm2', club: '2', wide: true });
checkList('/es/admin/users/database/categories', { user: 'adm1' });
checkList('/es/admin/users/database/category/1', { user: 'adm1' });
checkList('/es/admin/users/database/requests', { user: 'adm1' });
checkList('/es/admin/content/pages/list', { user: 'edi1' });
checkList('/es/admin/banners/top', { user: 'edi1' });
checkList('/es/admin/competitions/dashboard', { user: 'adm1' });
checkList('/es/admin/competitions/all', { user: 'adm1' });
checkList('/es/admin/competitions/43', { user: 'adm1' });
checkList('/es/admin/competitions/43/205', { user: 'adm1' });
checkList('/es/admin/competitions/games', { user: 'adm1' });
checkList('/es/admin/teams', { user: 'adm1' });
checkList('/es/admin/teams/list/16', { user: 'adm1', wide: true });
checkList('/es/admin/teams/list/16/roster/add/user#players', { user: 'adm1' });

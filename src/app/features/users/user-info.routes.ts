import { userTabPages } from './user-screens.routes';

/** One user's pages in a tab above another area's list: `recordRoute({ path: 'user/:username', loadChildren })`. */
export default userTabPages();

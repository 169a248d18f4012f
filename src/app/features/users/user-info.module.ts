import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { userTabPages } from './user-screens.routes';

/** One user's pages in a tab above another area's list: `recordRoute({ path: 'user/:username', loadChildren })`. */
@NgModule({ imports: [RouterModule.forChild(userTabPages())] })
export class UserInfoModule {}

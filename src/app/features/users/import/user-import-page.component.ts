import { afterNextRender, Component, inject, Injector } from '@angular/core';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { isLeft } from '@shared/forms/go-on';
import { importUsersFromSheet } from '../shared/open-dialogs';

/** Gives the import a URL of its own. It ends in the user table, which lists the new users. */
@Component({ selector: 'app-user-import-page', template: '' })
export default class UserImportPageComponent {
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);

  constructor() {
    usePage({ title: 'module.user.import_users' });
    afterNextRender(() => void this.import());
  }

  private async import(): Promise<void> {
    await importUsersFromSheet(this.injector);
    if (!isLeft(this.injector)) await this.globalVars.navigate('/admin/users/database/full', { replaceUrl: true });
  }
}

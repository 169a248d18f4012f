import { inject, Injectable } from '@angular/core';
import { AuthService } from './auth.service';

/** Matches the public paths. The patterns are not anchored to the start of the URL. */
const openToAll =
  /\/media\/\S+|\/category\/\S+|\/more$|\/user\/\S+$|\/team\/\d+|\/team\/select$|\/games\/\d+|\/registrations\/public\/\S+$|\/publication\/\d+|\/competitions\/\S+|\/static/;

/** Tells whether the user may open a URL, for menus that link to many areas. */
@Injectable({ providedIn: 'root' })
export class RoutePermissionService {
  private readonly authService = inject(AuthService);

  hasChildPermissions(url: string): boolean {
    const isStaff = this.authService.isClubAdministrator() || this.authService.isClubEditor();
    return isStaff || url === '/' || openToAll.test(url);
  }
}

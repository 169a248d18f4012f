/*
 * Supplies the footer's template with the club, the year, the maker's address and whether there is
 * a logo, and has its side column measured again after rendering.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '@environments/environment';
import { ClubsService } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { reloadAside } from '../aside-reload';

/** The footer with the site's owner and the legal links. */
@Component({
  selector: 'app-footer-legal',
  imports: [AppLinkDirective, TranslatePipe],
  templateUrl: './footer-legal.component.html',
  styleUrl: './footer-legal.component.scss',
})
export class FooterLegalComponent {
  protected readonly clubsService = inject(ClubsService);
  /**
   * Taken once, when the footer is created.
   */
  protected readonly year = inject(DateService).getLocalDate(undefined).year();
  protected readonly makerSiteUrl = environment.makerSiteUrl;

  readonly footerPosition = input.required<'left' | 'right'>();

  protected readonly hasLogo = computed(() => !this.clubsService.isPoweredByHiddenClub);

  constructor() {
    // Passes the input itself and not its value, because a required input cannot be read yet in
    // the constructor.
    reloadAside(this.footerPosition);
  }
}

/*
 * Shows which social networks are linked to the club and lets the user link or unlink them. The
 * service provided here holds the accounts and does the work, while the component sorts the
 * networks into two lists and runs each action through one shared submission. That submission's
 * busy state also holds back the reload that would otherwise follow when the user comes back to
 * the page.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatMenu, MatMenuItem } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { GlobalVars } from '@globals/globals.variable';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { CameBackDirective } from '@shared/forms/read-again';
import { submission } from '@shared/forms/submission';
import { MenuTriggerDirective } from '@shared/menu-trigger.directive';
import { SocialAccounts } from './social-accounts.service';
import type { Network } from './social-accounts.service';

/**
 * The order here is kept in both lists. Each "social" value is also the key under which the
 * service stores the account's name.
 */
const networks: { social: Network; icon: string; title: string }[] = [
  { social: 'Twitter', icon: 'fab fa-twitter', title: 'module.admin.twitter_profile' },
  { social: 'Facebook', icon: 'fab fa-facebook', title: 'module.admin.page_name' },
  { social: 'Instagram', icon: 'fab fa-instagram', title: 'module.admin.user_name' },
];

/** The accounts on which the platform publishes the club's news. */
@Component({
  selector: 'app-social-media-config',
  imports: [AlertsComponent, LoadStateComponent, MatButton, MatMenu, MatMenuItem, MenuTriggerDirective, TranslatePipe],
  templateUrl: './social-media-config.component.html',
  styleUrl: './social-media-config.component.scss',
  providers: [SocialAccounts],
  hostDirectives: [CameBackDirective],
})
export default class SocialMediaConfigComponent {
  private readonly socialAccounts = inject(SocialAccounts);
  protected readonly globalVars = inject(GlobalVars);

  protected readonly accounts = this.socialAccounts.accounts;
  protected readonly sending = submission();
  /**
   * Joins the fixed entries with the loaded names, so both lists below follow each reload.
   */
  private readonly states = computed(() =>
    networks.map((entry) => ({ ...entry, name: this.accounts.value()?.[entry.social] })),
  );
  /**
   * Compare with null and not for truth: the service gives an empty string for an account that is
   * linked but has no known name, and that one must still be offered for unlinking.
   */
  protected readonly linked = computed(() => this.states().filter(({ name }) => name !== null));
  protected readonly unlinked = computed(() => this.states().filter(({ name }) => name === null));

  constructor() {
    usePage({ title: 'module.admin.socialmedia_config' });
    // Each reading fetches another request token of Twitter, which may end the one that somebody is about to use.
    inject(CameBackDirective).appCameBack.subscribe(() => this.sending.busy() || this.accounts.reload());
  }

  /**
   * The service opens a window at once, and browsers allow that only during the click, so nothing
   * may be awaited before this call.
   */
  protected async link(network: Network): Promise<void> {
    await this.sending.run(() => this.socialAccounts.link(network));
  }

  protected async unlink(network: Network): Promise<void> {
    await this.sending.run(() => this.socialAccounts.unlink(network));
  }
}

/*
 * A form for the settings of how sponsors are displayed, with other designs to choose from where
 * federations are listed. The loaded settings are matched to the names of the controls, and saving
 * sends the values of the form. The user stays on the page and gets a message of success.
 */
import { Component, inject, Injector } from '@angular/core';
import { FormControl, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import type { SponsorsConfig } from '@core/records';
import { readSponsorsConfig } from '@core/records/site';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { recordForm } from '@shared/forms/record-form';
import { listsFederations } from './sponsor-texts';

const sponsorDesigns = [
  { type: 'stack', label: 'module.sponsors.vertical_blocks', help: 'module.sponsors.tooltip_stack' },
  { type: 'swipe', label: 'module.sponsors.carrousel_horizontal', help: 'module.sponsors.tooltip_swiper' },
];
const federationDesigns = [{ type: 'list', label: 'module.sponsors.list', help: 'module.sponsors.tooltip_list' }];

/** The settings for how the public site shows the sponsors. */
@Component({
  selector: 'app-sponsor-config',
  imports: [
    FormActionsComponent,
    LoadStateComponent,
    MatRadioButton,
    MatRadioGroup,
    MatSlideToggle,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  templateUrl: './sponsor-config.component.html',
  styleUrl: './sponsor-config.component.scss',
})
export default class SponsorConfigComponent {
  private readonly apiSponsorsService = inject(ApiSponsorsService);
  private readonly injector = inject(Injector);

  /**
   * Read once, when the component is created. The choice of designs below depends on it, so it has
   * to come first.
   */
  protected readonly listsFederations = listsFederations();
  protected readonly designs = this.listsFederations ? federationDesigns : sponsorDesigns;
  /**
   * `type` has a control of its own because the builder would take 'stack' for any string, and the
   * settings allow only certain values. `nonNullable` makes a reset return to 'stack' and not to
   * null, as with the controls that the builder makes.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    visible: false,
    showCategory: false,
    type: new FormControl<SponsorsConfig['displayType']>('stack', { nonNullable: true }),
  });
  protected readonly config = recordForm('sponsor', {
    load: () => this.apiSponsorsService.getSponsorConfig(true).pipe(map(readSponsorsConfig)),
    form: this.form,
    // `visibility` and `displayType` of the record become `visible` and `type`. Settings with
    // visibility true, showCategory false and displayType 'stack' thus fill the controls with
    // true, false and 'stack'.
    values: ({ visibility, showCategory, displayType }) => ({ visible: visibility, showCategory, type: displayType }),
  });

  protected save(): Promise<void> {
    return this.config.submit(
      (config) => this.apiSponsorsService.updateSponsorConfig(config),
      () => showSuccess(this.injector, 'module.sponsors.settings_saved'),
    );
  }
}

import { Component, inject, Injector } from '@angular/core';
import { FormControl, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import type { SponsorsConfig } from '@core/records';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { editedRecord } from '@shared/forms/edited-record';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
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
export class SponsorConfigComponent {
  private readonly apiSponsorsService = inject(ApiSponsorsService);
  private readonly injector = inject(Injector);

  protected readonly listsFederations = listsFederations();
  protected readonly designs = this.listsFederations ? federationDesigns : sponsorDesigns;
  protected readonly form = inject(NonNullableFormBuilder).group({
    visible: false,
    showCategory: false,
    type: new FormControl<SponsorsConfig['displayType']>('stack', { nonNullable: true }),
  });
  protected readonly sending = submission(this.form);
  protected readonly config = editedRecord('sponsor', {
    load: () => this.apiSponsorsService.getSponsorConfig(true),
    fill: (config) => this.form.reset(fieldsOf(config)),
    body: () => this.form.getRawValue(),
  });

  protected async save(): Promise<void> {
    const isSaved = await this.sending.run(async () => {
      const present = await this.config.present();
      await firstValueFrom(this.apiSponsorsService.updateSponsorConfig(this.config.onTopOf(fieldsOf(present))));
      this.config.reopen();
    });
    if (isSaved) showSuccess(this.injector, 'module.sponsors.settings_saved');
  }
}

const fieldsOf = ({ visibility, showCategory, displayType }: SponsorsConfig) => ({
  visible: visibility,
  showCategory,
  type: displayType,
});

import { Component, inject, Injector } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { ApiSponsorsService } from '@communications/api-sponsors.service';
import type { SponsorsConfig } from '@core/records';
import { AppService } from '@core/services/app.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { listsFederations } from './sponsor-texts';

declare module '@core/services/app.service' {
  interface AppEvents {
    /** The sponsors or their display settings have changed. */
    refreshData: object;
  }
}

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
  private readonly appService = inject(AppService);
  private readonly injector = inject(Injector);

  protected readonly listsFederations = listsFederations();
  protected readonly designs = this.listsFederations ? federationDesigns : sponsorDesigns;
  protected readonly form = inject(NonNullableFormBuilder).group({
    visible: false,
    showCategory: false,
    type: new FormControl<SponsorsConfig['displayType']>('stack', { nonNullable: true }),
  });
  protected readonly sending = submission(this.form);
  protected readonly config = rxResource({
    stream: () => this.apiSponsorsService.getSponsorConfig().pipe(tap((config) => this.fill(config))),
  });

  protected async save(): Promise<void> {
    if (!(await this.sending.run(() => this.apiSponsorsService.updateSponsorConfig(this.form.getRawValue())))) return;
    this.appService.broadcast('refreshData', {});
    showSuccess(this.injector, 'module.sponsors.settings_saved');
  }

  private fill({ visibility, showCategory, displayType }: SponsorsConfig): void {
    this.form.patchValue({ visible: visibility, showCategory, type: displayType });
  }
}

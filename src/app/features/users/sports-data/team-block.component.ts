import { Component, inject, Injector, input, output, resource, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, TeamMemberRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import { notSavedKey, savedKey, settled } from '../person/person';
import { SportPositions } from './sport-positions.service';
import { noPosition } from './sports-fields';
import { SportsFieldsComponent } from './sports-fields.component';
import { sportsForm, sportsSaver } from './sports-form';
import type { SportsForm } from './sports-form';
import type { TeamBlock } from './team-blocks';

/** A person's photo and data in one team, saved apart from those of the other teams. */
@Component({
  selector: 'app-team-block',
  imports: [
    FormActionsComponent,
    ImageCropperManagerComponent,
    LoadStateComponent,
    MatButton,
    ReactiveFormsModule,
    SportsFieldsComponent,
    TranslatePipe,
  ],
  template: `
    @let kind = block().kind;
    <section class="card">
      <div class="line">
        <h2 class="grow">{{ 'global.common.' + kind | translate }} - {{ block().team.editableName }}</h2>
        @if (block().canDelete) {
          <button matButton type="button" class="danger" (click)="removed.emit()">
            {{ 'global.common.remove' | translate }}
          </button>
        }
      </div>
      @if (entry.hasValue()) {
        @let shown = entry.value();
        <div class="body">
          <app-image-cropper-manager
            [uniqueId]="kind + '_' + index()"
            [type]="kind"
            [isPlayer]="kind === 'player'"
            [id]="userId()"
            [clubId]="clubId"
            [teamId]="block().team.id"
            [imageId]="shown.imageId ?? undefined"
          />
          <form
            class="fields"
            [id]="kind + '-form-' + index()"
            [formGroup]="shown.form"
            (ngSubmit)="save(shown.member, shown.form)"
          >
            <app-sports-fields
              [form]="shown.form"
              [kind]="kind"
              [positions]="shown.positions"
              [teammates]="shown.teammates"
            />
            <app-form-actions
              verb="global.button.save_changes"
              busyText="global.button.saving"
              [submission]="sending"
            />
          </form>
        </div>
      } @else {
        <app-load-state [of]="entry" />
      }
    </section>
  `,
  styleUrl: '../person/person.scss',
  styles: `
    .body {
      display: flex;
      flex-wrap: wrap;
      align-items: start;
      justify-content: center;
      gap: var(--space-4);
    }
    form {
      flex: 1 1 440px;
    }
  `,
})
export class TeamBlockComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly sportPositions = inject(SportPositions);
  private readonly injector = inject(Injector);
  private readonly send = sportsSaver();

  readonly block = input.required<TeamBlock>();
  readonly index = input.required<number>();
  readonly userId = input.required<Id>();
  readonly removed = output();

  protected readonly clubId = inject(ClubsService).getClubId();
  protected readonly entry = resource({ params: this.block, loader: ({ params }) => this.load(params) });
  protected readonly sending = submission(() => settled(this.entry)?.form ?? null);
  private readonly photo = viewChild(ImageCropperManagerComponent);

  protected async save(member: TeamMemberRecord, form: SportsForm): Promise<void> {
    const request = async () => {
      await this.photo()?.storePending();
      return this.send(this.block().team.id, member, this.block().kind, form);
    };
    if (await this.sending.run(request, notSavedKey)) showSuccess(this.injector, savedKey);
  }

  private async load({ team: { id: teamId }, kind }: TeamBlock) {
    const [roster, { sectionId }] = await Promise.all([
      this.apiTeamsService.getMembers(kind === 'player' ? 'players' : 'coaches', teamId),
      this.apiTeamsService.getTeamData(teamId),
    ]);
    const member = roster.find(({ id }) => id === this.userId());
    if (!member) throw new Error('The user is not on the roster');
    return {
      member,
      teammates: roster.filter((other) => other !== member),
      form: sportsForm(member, kind),
      positions: [noPosition, ...(await this.sportPositions.choicesOf(sectionId, kind))],
      imageId: kind === 'player' ? member.playerOne?.imageId : member.imageInfo?.imageId,
    };
  }
}

/*
 * Shows one team's card with the person's photo and form, both working on what `editedMember`
 * returns. Until a stored record is there, the load state takes the place of the photo and the
 * form. Submitting stores a pending photo and then the fields, as one submission. Removal is only
 * emitted, so the parent has to confirm it, carry it out and refresh the list.
 */
import { Component, inject, Injector, input, output, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import { notSavedKey, savedKey } from '../person/person';
import { SportsFieldsComponent } from './sports-fields.component';
import { editedMember } from './sports-form';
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
      @if (member.stored(); as stored) {
        <div class="body">
          <app-image-cropper-manager
            [uniqueId]="kind + '_' + index()"
            [type]="kind"
            [isPlayer]="kind === 'player'"
            [id]="userId()"
            [clubId]="clubId"
            [teamId]="block().team.id"
            [imageId]="(kind === 'player' ? stored.playerOne : stored.imageInfo)?.imageId ?? undefined"
          />
          <form class="fields" [id]="kind + '-form-' + index()" [formGroup]="member.form" (ngSubmit)="save()">
            <app-sports-fields
              [form]="member.form"
              [kind]="kind"
              [positions]="member.positions.value() ?? []"
              [teammates]="member.teammates()"
            />
            <app-form-actions [submission]="member.sending" />
          </form>
        </div>
      } @else {
        <app-load-state [of]="member" />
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
  /**
   * `save` reports success after a wait, when `inject` can no longer be called, so the injector is
   * kept.
   */
  private readonly injector = inject(Injector);

  readonly block = input.required<TeamBlock>();
  /**
   * Keeps element ids apart when a page has several blocks: the first one, if a player's, has the
   * form id "player-form-0".
   */
  readonly index = input.required<number>();
  readonly userId = input.required<Id>();
  readonly removed = output();

  protected readonly clubId = inject(ClubsService).getClubId();
  /**
   * The call has to stand in a field initializer, because `editedMember` injects services. The
   * inputs are not set at that moment, so they are read inside a function, which also gives later
   * reads the current block and user.
   */
  protected readonly member = editedMember(() => {
    const { team, kind } = this.block();
    return { teamId: team.id, userId: this.userId(), kind };
  });
  /**
   * Undefined while the load state is shown, since the cropper is drawn only with a stored record.
   */
  private readonly photo = viewChild(ImageCropperManagerComponent);

  protected async save(): Promise<void> {
    // A function rather than a started promise, so that `run` covers both steps from their
    // beginning.
    const request = async () => {
      // If storing the photo fails, the error leaves `request` here and the fields are not sent.
      // Without a cropper the step is skipped.
      await this.photo()?.storePending();
      return this.member.save();
    };
    if (await this.member.sending.run(request, notSavedKey)) showSuccess(this.injector, savedKey);
  }
}

/*
 * Lists the scoring rules of an organizer and runs the dialogs to add, edit and delete them. The
 * rules come in as an input and the list is not changed here; outputs report a save or a failed
 * deletion, and the response is left to the parent. The edit buttons depend on `canEdit`, the
 * delete button also on the rule's own `deleteable`.
 */
import { Component, inject, Injector, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { Id, ScoringRuleRecord } from '@core/records';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { attempt } from '@shared/feedback/attempt';
import { IconButtonComponent } from '@shared/icon-button.component';
import { openRuleDialog } from '../open-dialogs';
import { BoxComponent } from '../ui/box.component';

/** The scoring rules of an organizer. */
@Component({
  selector: 'app-scoring-rules',
  imports: [BoxComponent, IconButtonComponent, TranslatePipe],
  template: `
    <app-competition-box
      [heading]="'global.common.rules' | translate"
      [addText]="canEdit() && 'module.competition.add_rule'"
      (add)="edit()"
    >
      @if (rules().length) {
        <ul class="plain lines">
          @for (rule of rules(); track rule.id) {
            <li class="line">
              <span class="name">{{ rule.name }}</span>
              @if (canEdit()) {
                <app-icon-button
                  icon="fas fa-pen"
                  text="global.button.edit"
                  [subject]="rule.name"
                  (click)="edit(rule.id)"
                />
                @if (rule.deleteable) {
                  <app-icon-button
                    icon="fas fa-trash"
                    text="global.button.remove"
                    [subject]="rule.name"
                    (click)="deleteRule(rule)"
                  />
                }
              }
            </li>
          }
        </ul>
      } @else {
        <p class="empty">{{ 'module.competition.no_rules' | translate }}</p>
      }
    </app-competition-box>
  `,
  styleUrl: '../ui/lines.scss',
})
export class ScoringRulesComponent {
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly injector = inject(Injector);

  readonly organizationId = input.required<Id>();
  readonly rules = input.required<readonly ScoringRuleRecord[]>();
  readonly canEdit = input.required<boolean>();
  /**
   * Fires after a rule was created or edited, not after a deletion.
   */
  readonly saved = output();
  /** The rule may have come into use meanwhile. */
  readonly deletionRefused = output();

  /**
   * Serves the add button and the pen of each row; without an id the dialog starts a new rule. A
   * dismissed dialog emits nothing.
   */
  protected async edit(id?: Id): Promise<void> {
    if (await openRuleDialog(this.injector, { organizationId: this.organizationId(), id })) this.saved.emit();
  }

  protected async deleteRule({ id, name }: ScoringRuleRecord): Promise<void> {
    // Declining returns before the request is built.
    if (!(await openConfirmDialog(this.injector, { type: 'delete-rule', subject: name }))) return;
    // The rule's id comes first here, whereas loading and editing a rule take the organizer's id
    // first. Both have the type `Id`, so the compiler does not notice a swap.
    const request = this.apiOrganizationsService.deleteOrganizationRule(id, this.organizationId());
    // Status 409, a conflict, gets its own message saying the rule is needed; other failures share
    // the general one.
    const errorKeys = { 409: 'module.competition.rule_needed', default: 'global.state.delete_failed' };
    // Emits whenever the attempt gives a falsy result, so the parent cannot conclude from it that
    // the status was 409.
    if (!(await attempt(this.injector, request, errorKeys))) this.deletionRefused.emit();
  }
}

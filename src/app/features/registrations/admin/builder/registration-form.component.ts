/*
 * Shows one registration draft as a single form and sends it through the submission that the
 * parent hands in. The blocks receive the form and the questions of that draft, so the component
 * itself keeps no values, just the notice at the top. On submit it checks the conditions and the
 * form, sets or clears the notice, and then either scrolls to the conditions or passes the
 * parent's `save` to the submission. Native `input` events bubble up to the form element and mark
 * the form dirty, even from inputs without a form control.
 */
import {
  afterNextRender,
  Component,
  DOCUMENT,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import type { ErrorKeys, Message } from '@core/requests/api-error';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import type { Submission } from '@shared/forms/submission';
import { AccessBlockComponent } from './access/access-block.component';
import { ChildrenBlockComponent } from './children/children-block.component';
import { ConditionsBlockComponent } from './conditions/conditions-block.component';
import { CustomSectionsBlockComponent } from './custom/custom-sections-block.component';
import { modificationErrors } from './error-keys';
import { FieldsBlockComponent } from './fields/fields-block.component';
import { GeneralBlockComponent } from './general/general-block.component';
import { PriceLinesBlockComponent } from './general/price-lines-block.component';
import type { RegistrationDraft } from './registration-draft';

/**
 * The form of the builder and of both editors. It stays on screen while it is sent, so a failure loses nothing. Content
 * marked `generalActions` goes into the first block, any other before the button.
 */
@Component({
  selector: 'app-registration-form',
  imports: [
    AccessBlockComponent,
    AlertsComponent,
    ChildrenBlockComponent,
    ConditionsBlockComponent,
    CustomSectionsBlockComponent,
    FieldsBlockComponent,
    FormActionsComponent,
    GeneralBlockComponent,
    PriceLinesBlockComponent,
    ReactiveFormsModule,
  ],
  template: `
    @let form = draft().form;
    <form [formGroup]="form" (ngSubmit)="submit()" (input)="form.markAsDirty()">
      @if (notice()) {
        <app-alerts type="danger" dismissable [mensaje]="notice()" (closed)="notice.set('')" />
      }
      <app-general-block [draft]="draft()"><ng-content select="[generalActions]" /></app-general-block>
      @if (draft().hasPrices) {
        <app-price-lines-block [lines]="form.controls.prices" />
      }
      <app-access-block [form]="form" />
      @if (draft().questions; as questions) {
        <app-fields-block [form]="form" [tables]="questions.fields" [hasFieldHelp]="!draft().id" />
        <app-custom-sections-block [(sections)]="questions.customSections" (sectionsChange)="form.markAsDirty()" />
        <app-conditions-block [table]="questions.conditions" />
      }
      <app-children-block [draft]="draft()" />
      <ng-content />
      <app-form-actions [submission]="submission()" [verb]="verb()" />
    </form>
  `,
  styles: `
    @use '../widgets/blocks';

    form {
      @include blocks.page;
    }
  `,
})
export class RegistrationFormComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * `defaultView` is null for a document without a window, hence the optional call in `submit()`.
   */
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly injector = inject(Injector);

  readonly draft = input.required<RegistrationDraft>();
  readonly verb = input('global.button.save_changes');
  /** Runs when a valid form is submitted. */
  readonly save = input.required<() => Promise<unknown>>();
  readonly errorKeys = input<ErrorKeys>(modificationErrors);

  readonly submission = input.required<Submission>();
  /** Why the platform refused the registration after this form was sent. */
  readonly refusal = input<Message>('');
  /**
   * A writable copy: it can be closed or replaced by a local message, and it starts again from
   * `refusal` as soon as that changes.
   */
  protected readonly notice = linkedSignal(this.refusal);

  constructor() {
    // Follows the form of the current draft. When another draft comes in, the cleanup ends the old
    // subscription, so a form that is no longer shown cannot clear the notice.
    effect((onCleanup) => {
      const changes = this.draft().form.statusChanges.subscribe((status) => {
        // This removes a refusal too: the next status event that reports a valid form clears it.
        if (status === 'VALID') this.notice.set('');
      });
      onCleanup(() => changes.unsubscribe());
    });
  }

  protected async submit(): Promise<void> {
    const { form, questions } = this.draft();
    // Runs before the form is looked at, so the conditions are checked even when fields are
    // missing as well. A draft without questions counts as complete.
    const hasEveryCondition = questions?.conditions.check() ?? true;
    this.notice.set(form.invalid ? 'module.registrations.fields_missing' : '');
    // An invalid form scrolls up to the notice and still goes on to `run()`. The early return is
    // for a form that is not invalid but lacks a condition.
    if (form.invalid) this.window?.scrollTo({ top: 0 });
    else if (!hasEveryCondition) return this.showConditions();
    // `this.save()` reads the input and yields the callback without calling it; the call is left
    // to the submission.
    await this.submission().run(this.save(), this.errorKeys());
  }

  private showConditions(): void {
    const show = () => this.host.querySelector('app-conditions-block')?.scrollIntoView({ block: 'center' });
    // Submitting happens outside an injection context, so the injector has to be passed. Waiting
    // for the render makes the scroll use the page as it stands after pending changes.
    afterNextRender(show, { injector: this.injector });
  }
}

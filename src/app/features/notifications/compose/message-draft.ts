import { computed, effect, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ValidatorFn } from '@angular/forms';
import type { Channel, NotificationRecipients } from '@communications/api-messages.service';
import { notBlank } from '@shared/forms/not-blank';
import { linkValidator } from './club-link';

const textField = (...validators: ValidatorFn[]) => new FormControl('', { nonNullable: true, validators });
const required = [Validators.required, notBlank];

/** A message that is being written, with its channels. Create it in an injection context. */
export class MessageDraft {
  readonly push = signal(true);
  readonly email = signal(true);
  readonly channels = computed(() => (['email', 'push'] as const).filter((channel) => this[channel]()));
  /** A push message has less room than an e-mail. */
  readonly limits = computed(() => (this.push() ? { subject: 50, text: 300 } : { subject: 150, text: 5000 }));

  readonly form = new FormGroup({
    subject: textField(...required),
    text: textField(...required, Validators.minLength(2), (field) => Validators.maxLength(this.limits().text)(field)),
    url: textField(linkValidator()),
    urlText: textField(),
    force: new FormControl(false, { nonNullable: true }),
  });
  private readonly isForced = toSignal(this.form.controls.force.valueChanges, { initialValue: false });
  readonly force = computed(() => this.channels().length > 0 && this.isForced());

  constructor() {
    // Enabling also validates the text against the current limit.
    effect(() => (this.channels().length ? this.form.enable() : this.form.disable()));
  }

  /** Returns the people whom a channel reaches; nobody while it is off. */
  reached(channel: Channel, recipients: NotificationRecipients | undefined) {
    return (this[channel]() && recipients?.[channel === 'push' ? 'userPush' : 'userMail']) || [];
  }

  /** Returns how many people get the message, by whichever channel. */
  countPeople(recipients: NotificationRecipients | undefined): number {
    return new Set(this.channels().flatMap((channel) => this.reached(channel, recipients))).size;
  }
}

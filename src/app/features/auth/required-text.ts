/*
 * Builds a non-nullable text control that starts empty, hence invalid.
 */
import { FormControl, Validators } from '@angular/forms';

export const requiredText = () => new FormControl('', { nonNullable: true, validators: Validators.required });

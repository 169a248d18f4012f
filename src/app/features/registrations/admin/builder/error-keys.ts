/*
 * Maps the platform's refusal codes to the catalogue keys of their messages, with separate texts
 * for creating and for changing a registration.
 */
import { outcomeAt } from '@core/requests/api-error';

/** The platform's reasons to refuse a new registration. */
export const creationRefusals = {
  EINSCRIPTIONREQUESTEXISTS: 'module.registrations.inscription_error_exists',
  ESEASONNOTEXISTS: 'module.registrations.inscription_error_noseason',
  EINVALIDINSCRIPTION: 'module.registrations.inscription_error_noexists',
  EINVALIDTERM: 'module.registrations.inscription_error_date',
};

/**
 * Takes over the refusals above, so a code added there gets its message here as well.
 */
export const creationErrors = {
  ...creationRefusals,
  default: 'module.registrations.inscription_error',
  unanswered: outcomeAt('/admin/registrations/list'),
};

/**
 * Repeats the codes of `creationRefusals` with other texts; a code added there does not reach this
 * list.
 */
export const modificationErrors = {
  EINSCRIPTIONREQUESTEXISTS: 'module.registrations.inscription_modification_exists',
  ESEASONNOTEXISTS: 'module.registrations.inscription_modification_noseason',
  EINVALIDINSCRIPTION: 'module.registrations.inscription_modification_noexists',
  EINVALIDTERM: 'module.registrations.inscription_modification_date',
  default: 'module.registrations.inscription_modification_error',
};

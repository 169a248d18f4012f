import type { TableTab } from '@layout/table-tabs/table-tab';
import type { RegistrationName } from '../stored-registration';
import { RegistrationsIdComponent } from './registrations-id.component';

export type RegistrationView = 'info' | 'edit' | 'edit-prices';

/** The tab of a registration. Without a view it opens on its requests. */
export function registrationTab(registration: RegistrationName, view?: RegistrationView): TableTab {
  return {
    title: registration.title,
    type: 'registration',
    iconType: 'registration',
    fixed: false,
    url: view ? `./${registration.id}/${view}` : `./${registration.id}`,
    data: { ...registration },
    renderComponent: RegistrationsIdComponent,
  };
}

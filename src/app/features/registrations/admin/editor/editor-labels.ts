/** Names what the editors of a registration show without a label of its own, such as a text under its heading. */
export const editorLabels = {
  description: 'global.common.description',
  image: 'module.registrations.inscription_image',
  roles: 'global.common.roles',
  teams: 'global.common.teams',
  dates: 'module.registrations.dates',
  prices: 'module.registrations.prices',
  childInscriptions: 'module.registrations.child_inscriptions',
  optionalChildInscriptionsGroups: 'module.registrations.optional_inscriptions',
  fields: 'global.common.description',
  customSections: 'module.registrations.custom_fields',
  conditions: 'global.common.conditions',
};

/** Fixed Spanish names. Translated screens take these names from the catalogue instead. */

const roles: Record<string, string> = {
  SDM: 'Super Administrador',
  ADM: 'Administrador',
  EDI: 'Editor',
  PLA: 'Jugador',
  COA: 'Entrenador',
  TUT: 'Tutor',
  FAN: 'Fan',
  COO: 'Coordinador',
  MEM: 'Socio',
  SUP: 'Tutelado',
};

/**
 * `GlobalVars.getAllPermissions` hands out this very object, not a copy, so a change made by one
 * caller shows up for all the others.
 */
export const permissions = {
  PUB: { name: 'Publicar', type: 'publication_permissions' },
  COM: { name: 'Comentar', type: 'comment_permissions' },
  NTF: { name: 'Notificar', type: 'notifications_permissions' },
};

const gameStatuses: Record<string, string> = {
  pending: 'Sin comenzar',
  playing: 'En juego',
  finished: 'Terminado',
  deferred: 'Aplazado',
  teamNotShowed: 'No presentado',
};

const pageStatuses: Record<string, string> = {
  publish: 'Pública',
  future: 'Programado',
  draft: 'Oculta',
  pending: 'Pendiente',
  private: 'Privado',
  trash: 'Eliminada',
  'auto-draft': 'Borrador automático',
  inherit: 'Borrador',
  'request-pending': 'Solicitud pendiente',
  'request-confirmed': 'Solicitud confirmada',
  'request-failed': 'Error en la solicitud',
};

const genders: Record<string, string> = { male: 'Masculino', female: 'Femenino', mixed: 'Mixto' };

/**
 * Looks only at the table's own keys, so a code such as "constructor" gives undefined instead of a
 * member inherited from Object.
 */
const labelIn = (table: Record<string, string>) => (code: string) =>
  Object.hasOwn(table, code) ? table[code] : undefined;

/**
 * An unknown code gives the fallback sentence, never undefined: "PLA" gives "Jugador", "XYZ" gives
 * "el usuario no existe".
 */
export const roleName = (code: string) => labelIn(roles)(code) ?? 'el usuario no existe';
/**
 * The own-key check is what makes the cast to a known key hold; `permissionField('COM', 'type')`
 * gives "comment_permissions".
 */
export const permissionField = (code: string, field: 'name' | 'type') =>
  Object.hasOwn(permissions, code) ? permissions[code as keyof typeof permissions][field] : 'el permiso no existe';
/**
 * Unlike `roleName`, this and the two lookups below have no fallback text, so callers must expect
 * undefined for an unknown code.
 */
export const gameStatusName = labelIn(gameStatuses);
export const pageStatusName = labelIn(pageStatuses);
export const genderName = labelIn(genders);

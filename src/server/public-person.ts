/** What public pages show of a person. */
const publicFields = ['id', 'username', 'firstName', 'lastName', 'biography', 'facebook', 'twitter'];

/** Everything that the rendering server reads stands in the page's source, so a person's other fields are left out. */
export function publicBody(url: string, body: unknown): unknown {
  if (!/\/users\?/.test(url) || !Array.isArray(body)) return body;
  return body.map((person: object) =>
    Object.fromEntries(Object.entries(person).filter(([field]) => publicFields.includes(field))),
  );
}

/** An http or https URL whose host has a dot with at least two characters behind it. */
export const webAddress = /^https?:\/\/[\w.-]+\.[\w.-][\w\-.~:/?#[\]@!$&'()*+,;=]+$/;

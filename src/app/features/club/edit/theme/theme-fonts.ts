/** A font's number is its place in this list, counted from 1. `scripts/font-sheets.mjs` has the same order. */
const names = `Arvo, Roboto, Lato, Oswald, Rajdhani, Exo 2, Nunito, Open Sans, Open Sans Condensed, Orbitron, PT Serif,
  Roboto Slab, Rubik, Russo One, Titillium Web, Teko, Rokkit, Encode SansCondensed, Saira, Saira Condensed, Montserrat,
  Sarpanch, Allan, Chakra Petch, Alfa Slab One, Staatliches, Bevan, Squada One, Bungee, Graduate, Libre Franklin, Asap,
  Days One, Kanit, Noto Sans, Play, Aldrich, Anton, Electrolize, Fugaz+One, Jura, Muli, Oxanium, Poppins, Quantico,
  Rhodium+Libre`.split(/,\s+/);

export const fontPicker = names
  .map((name, index) => ({ value: index + 1, name }))
  .sort((a, b) => (a.name < b.name ? -1 : 1));

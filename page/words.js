// The page speaks the browser's language: the game's own settings are not there yet.
const thai = navigator.language.startsWith('th');
export const both = (english, inThai) => thai ? inThai : english;

// The page speaks the browser's language: the game's own settings are not there yet.
const thai = navigator.language.startsWith('th');
document.documentElement.lang = thai ? 'th' : 'en';  // by it the words are read aloud, and no browser offers to translate them
export const both = (english, inThai) => thai ? inThai : english;

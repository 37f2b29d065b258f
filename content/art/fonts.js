// The fonts: packaged as they are, under the names that the game asks for.
'use strict';
const fs = require('fs');
const path = require('path');

const FACES = {
  'Itim-Regular.ttf': 'itim/400Regular/Itim_400Regular.ttf',
  'Mitr-Regular.ttf': 'mitr/400Regular/Mitr_400Regular.ttf',
  'Mitr-Medium.ttf': 'mitr/500Medium/Mitr_500Medium.ttf',
  'Mitr-SemiBold.ttf': 'mitr/600SemiBold/Mitr_600SemiBold.ttf',
  'LilitaOne-Regular.ttf': 'lilita-one/400Regular/LilitaOne_400Regular.ttf',
  'Symbols-Regular.ttf': 'noto-sans-symbols-2/400Regular/NotoSansSymbols2_400Regular.ttf',  // ● ✕ ✓ ★, which the others lack
  'Emoji-Regular.ttf': 'noto-emoji/700Bold/NotoEmoji_700Bold.ttf',  // what players write in chat
  // Names and messages may be in any letters. The first has Cyrillic, Greek, Japanese and what Chinese has in common with it.
  'Letters-Regular.ttf': 'm-plus-rounded-1c/500Medium/MPLUSRounded1c_500Medium.ttf',
  'Letters-Chinese.ttf': 'zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular.ttf',
  'Letters-Korean.ttf': 'jua/400Regular/Jua_400Regular.ttf',
  'Letters-Lao.ttf': 'noto-sans-lao/500Medium/NotoSansLao_500Medium.ttf',
};

exports.pictures = Object.entries(FACES).map(([file, source]) => ({
  file: `assets/fonts/${file}`,
  draw: () => fs.readFileSync(path.join(__dirname, '../../node_modules/@expo-google-fonts', source)),
}));

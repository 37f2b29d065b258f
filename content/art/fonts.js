// The fonts: packaged as they are, under the names that the game asks for.
'use strict';
const fs = require('fs');
const path = require('path');

const FACES = {
  'fonts/Itim-Regular': 'itim/400Regular/Itim_400Regular',
  'fonts/Mitr-Regular': 'mitr/400Regular/Mitr_400Regular',
  'fonts/Mitr-Medium': 'mitr/500Medium/Mitr_500Medium',
  'fonts/Mitr-SemiBold': 'mitr/600SemiBold/Mitr_600SemiBold',
  'fonts/LilitaOne-Regular': 'lilita-one/400Regular/LilitaOne_400Regular',
  'fonts/Symbols-Regular': 'noto-sans-symbols-2/400Regular/NotoSansSymbols2_400Regular',  // ● ✕ ✓ ★, which the others lack
  'fonts/Emoji-Regular': 'noto-emoji/700Bold/NotoEmoji_700Bold',  // what players write in chat
  // Names and messages may be in any letters. "world" has Cyrillic, Greek, Japanese and what Chinese has in common with it.
  'letters/chinese': 'zcool-kuaile/400Regular/ZCOOLKuaiLe_400Regular',
  'letters/world': 'm-plus-rounded-1c/500Medium/MPLUSRounded1c_500Medium',
  'letters/korean': 'jua/400Regular/Jua_400Regular',
  'letters/lao': 'noto-sans-lao/500Medium/NotoSansLao_500Medium',
};

exports.pictures = Object.entries(FACES).map(([name, source]) => ({
  file: `assets/${name}.ttf`,
  draw: () => fs.readFileSync(path.join(__dirname, '../../node_modules/@expo-google-fonts', `${source}.ttf`)),
}));

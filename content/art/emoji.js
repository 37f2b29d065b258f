// The signs that players write most, in colour. Each file is named by the number of its character, so the chat finds it without a
// list; what is not here comes from the emoji font.
'use strict';
const { fluent, picture } = require('./kit');

const SIGNS = `
  😀 grinning-face
  😁 beaming-face-with-smiling-eyes
  😂 face-with-tears-of-joy
  😃 grinning-face-with-big-eyes
  😄 grinning-face-with-smiling-eyes
  😅 grinning-face-with-sweat
  😆 grinning-squinting-face
  😉 winking-face
  😊 smiling-face-with-smiling-eyes
  😋 face-savoring-food
  😍 smiling-face-with-heart-eyes
  😎 smiling-face-with-sunglasses
  😏 smirking-face
  😐 neutral-face
  😔 pensive-face
  😘 face-blowing-a-kiss
  😜 winking-face-with-tongue
  😝 squinting-face-with-tongue
  😞 disappointed-face
  😠 angry-face
  😡 pouting-face
  😢 crying-face
  😥 sad-but-relieved-face
  😩 weary-face
  😭 loudly-crying-face
  😮 face-with-open-mouth
  😱 face-screaming-in-fear
  😳 flushed-face
  😴 sleeping-face
  🙂 slightly-smiling-face
  🙃 upside-down-face
  🙄 face-with-rolling-eyes
  🤔 thinking-face
  🤗 hugging-face
  🤣 rolling-on-the-floor-laughing
  🤩 star-struck
  🥰 smiling-face-with-hearts
  🥳 partying-face
  🥺 pleading-face
  👊 oncoming-fist
  👋 waving-hand
  👌 ok-hand
  👍 thumbs-up
  👎 thumbs-down
  👏 clapping-hands
  💪 flexed-biceps
  🙌 raising-hands
  🙏 folded-hands
  🤝 handshake
  ✌ victory-hand
  ❤ red-heart
  🧡 orange-heart
  💛 yellow-heart
  💚 green-heart
  💙 blue-heart
  💜 purple-heart
  💔 broken-heart
  💕 two-hearts
  🎉 party-popper
  🎁 wrapped-gift
  🎂 birthday-cake
  🏆 trophy
  👀 eyes
  👑 crown
  👻 ghost
  💀 skull
  💯 hundred-points
  🔥 fire
  🌟 glowing-star
  ⭐ star
  ✨ sparkles
  ⚡ high-voltage
`;

exports.pictures = SIGNS.trim().split('\n').map((row) => {
  const [sign, name] = row.trim().split(' ');
  return { file: `assets/emoji/${sign.codePointAt(0)}.png`, draw: () => picture(48, 48, fluent(name).draw(), [0, 0, 32, 32]) };
});

// Parts of controls: grabbers, switches, pointers, stars, portrait frames, sign-in badges, locks, stamps.
'use strict';
const { icon, worn, picture, linear, linearAt, shape, disc, oval, box, line, at, through, faint, star, blur, clay, drop,
  badgePicture, round, mix, glow, chance, iconTable } = require('./kit');
const { metalOf, spark, TIERS } = require('./cards/frames');

// ---- sliders and switches
const knob = (x, y, r, colours) =>
  through(clay(r * 0.22, { region: [-4, -4, 60, 40] }), disc(x, y, r, linear(0.8, 0, 0.2, 1, ...colours))) +
  disc(x, y, r - 0.8, 'none', 'stroke="#fff" stroke-width="1.2" opacity=".9"');
const slider = (hover) =>
  picture(64, 64,
    (hover ? disc(16, 16, 15.5, glow('#ffd873', 0.9)) : '') +
      disc(16, 17, 10.6, '#3a2a44', `opacity=".3" filter="${blur(1)}"`) +
      knob(16, 16, 10, hover ? ['#fffbe8', '#ffc24f'] : ['#fff6dc', '#efb653']) +
      disc(16, 16, 3.2, '#fffdf2', 'opacity=".95"'), [0, 0, 32, 32]);
const toggle = (on) =>
  picture(104, 60,
    box(3, 4, 46, 22, 11, on ? linear(0, 0, 0, 1, '#7cc98c', '#a6e3a8') : linear(0, 0, 0, 1, '#a9a7b2', '#cbc9d2')) +
      box(3.6, 4.6, 44.8, 20.8, 10.4, 'none', 'stroke="#fff" stroke-width="1.2" opacity=".85"') +
      disc(on ? 38 : 14, 16.4, 9.4, '#2f2a42', `opacity=".3" filter="${blur(0.9)}"`) +
      knob(on ? 38 : 14, 15, 9, on ? ['#fffdf2', '#ffe0a0'] : ['#ffffff', '#d8d6e0']), [0, 0, 52, 30]);

// ---- pointers, 32 × 32 as the system wants them; the arrow's tip is at (4, 4), the others work at their middle
const arrow = () =>
  picture(32, 32,
    through(drop(0.8, 1.2, 0.7, { opacity: 0.4 }),
      shape('M4.4 4.2L5.6 23.4L10.8 19L14.6 27L18.8 25L15 17.2L21.8 16.6Z',
        linear(0.8, 0, 0.2, 1, '#ffffff', '#ffe7b8'), 'stroke="#4a2f4f" stroke-width="2" stroke-linejoin="round"')));
const pointer = (source) => icon(source, 32, 30);

// ---- stars of a rating
const ratingStar = (size, width) =>
  picture(size, size,
    through(clay(1.8, { lightness: 0.6, shadiness: 0.3, region: [-2, -2, 36, 36] }),
      shape(star(16, 17.2, 12.4, 5, 0.52), linear(0.8, 0, 0.2, 1, '#fff0a0', '#ffb52e'),
        `stroke="#c77a22" stroke-width="${width}" stroke-linejoin="round" paint-order="stroke"`)) +
      shape(star(17, 15.4, 5, 5, 0.52), '#fffbe0', 'opacity=".8"'), [0, 0, 32, 32]);

// ---- frames round a portrait, with a clear middle of three quarters
function portraitFrame(tier) {
  const { level, metal, id } = tier, ur = id === 'ur', gem = ur ? ['#ffffff', '#ff9fd6'] : [metal[0], metal[1]];
  const ring =
      'M18 3H82Q97 3 97 18V82Q97 97 82 97H18Q3 97 3 82V18Q3 3 18 3ZM22 12.5Q12.5 12.5 12.5 22V78Q12.5 87.5 22 87.5H78Q87.5 87.5 87.5 78V22Q87.5 12.5 78 12.5Z',
    region = { region: [-10, -10, 120, 120] };
  const jewel = (x, y, r) =>
    through(clay(r * 0.3, { ...region, lightness: 0.8 }),
      shape(`M${x} ${y - r}L${x + r} ${y}L${x} ${y + r}L${x - r} ${y}Z`, linear(0.9, 0, 0.1, 1, ...gem),
        `stroke="${ur ? '#b06ad0' : metal[2]}" stroke-width="1" stroke-linejoin="round"`)) +
    line(`M${x + r * 0.15} ${y - r * 0.5}L${x + r * 0.5} ${y - r * 0.1}`, '#fff', 1);
  const jewels = level >= 2
    ? [[50, 7.6], ...(level >= 3 ? [[50, 92.4], [7.6, 50], [92.4, 50]] : [])].map(([x, y]) =>
      jewel(x, y, 5.6 + level * 0.3)
    ).join('')
    : '';
  const corner = level >= 4 ? [[8, 8], [92, 8], [8, 92], [92, 92]].map(([x, y]) => jewel(x, y, 6)).join('') : '';
  const r = chance(level + 3), sparks = level < 3 ? '' : Array.from({ length: level * 3 }, () => {
    const t = r(8, 92), far = r() > 0.5 ? 5 : 95;
    return r() > 0.5 ? spark(t, far, r(1.6, 4)) : spark(far, t, r(1.6, 4));
  }).join('');
  return picture(320, 320,
    (level
      ? shape(ring, ur ? '#ff9fd6' : tier.ink, `fill-rule="evenodd" opacity="${0.2 + level * 0.1}" filter="${blur(2)}"`)
      : '') +
      through(clay(2.2, { ...region, lightness: 0.75 }), shape(ring, metalOf(tier), 'fill-rule="evenodd"')) +
      box(4.6, 4.6, 90.8, 90.8, 13.6, 'none', 'stroke="#fff" stroke-width=".9" opacity=".7"') +
      box(12.3, 12.3, 75.4, 75.4, 9.6, 'none', 'stroke="#fff" stroke-width="1.1" opacity=".9"') + jewels + corner +
      sparks, [0, 0, 100, 100]);
}

// ---- ways to sign in and where the players meet: plain marks of our own
const SIGN_IN = {
  google: () =>
    disc(16, 16, 15, '#fff') +
    [[-38, 42, '#4285f4'], [42, 132, '#34a853'], [132, 208, '#fbbc05'], [208, 318, '#ea4335']].map(
      ([from, to, colour]) => {
        const p = (a) =>
          `${round(16 + 8.6 * Math.cos((a * Math.PI) / 180))} ${round(16 + 8.6 * Math.sin((a * Math.PI) / 180))}`;
        return `<path d="M${p(from === -38 ? 0 : from)}A8.6 8.6 0 ${to - from > 180 ? 1 : 0} 1 ${
          p(to)
        }" fill="none" stroke="${colour}" stroke-width="4.2"/>`;
      },
    ).join('') + '<path d="M16 16H26.6" stroke="#4285f4" stroke-width="4.2"/>',
  facebook: () =>
    disc(16, 16, 15, linear(0.8, 0, 0.2, 1, '#4f9bff', '#1668d8')) +
    line('M19.8 9.4H18.6Q15.6 9.4 15.6 12.6V26M11.6 16.8H19.4', '#fff', 3.4),
  guest: () =>
    disc(16, 16, 15, linear(0.8, 0, 0.2, 1, '#a9b4cc', '#66709a')) + disc(16, 12.4, 5, '#fff') +
    shape('M6.9 24.6Q7.6 18.8 16 18.8Q24.4 18.8 25.1 24.6A12.6 12.6 0 0 1 6.9 24.6Z', '#fff'),
  discord: () =>
    through(clay(1.6, { region: [-2, -2, 36, 36] }),
      shape('M8 5H24Q30 5 30 11V18Q30 24 24 24H19L13 29.6V24H8Q2 24 2 18V11Q2 5 8 5Z',
        linear(0.8, 0, 0.2, 1, '#8ea2ff', '#5563e0'))) +
    oval(11, 14.4, 2.5, 3, '#fff') + oval(21, 14.4, 2.5, 3, '#fff'),
};
const signIn = (name) => picture(128, 128, SIGN_IN[name](), [-0.5, -0.5, 33, 33]);

// ---- the forge: a hammer in six frames of 256 px (it strikes in the fourth), and two seals without words
const SWING = [30, 44, 24, 0, 5, 16];
function hammer(turn, i) {
  const wood = linearAt(214, 104, 92, 128, '#f0c48e', '#8b5a50'), steel = linear(0.8, 0, 0.2, 1, '#dfe4f2', '#6f7a9c');
  const flash =
    Array.from({ length: 9 },
      (_, k) =>
        [26, 62].map((far) =>
          `${round(80 + far * Math.cos(k * 0.39 + 3.14))} ${round(170 + far * 0.6 * Math.sin(k * 0.39 + 3.14))}`
        )).map(([from, to]) => line(`M${from}L${to}`, '#ffd45c', 5)).join('') +
    shape(star(80, 168, 32, 8, 0.4), '#fff3b0');
  const tool =
    through(clay(5, { region: [0, 0, 260, 200] }), line('M218 116L92 116', wood, 18), box(52, 72, 56, 90, 12, steel)) +
    line('M100 84V150', '#fff', 4, 'opacity=".6"');
  return at(`translate(${i * 256 + 14} 26) scale(.88)`, at('translate(28 136) scale(3.3)', worn('anvil/slate', 90)),
    i === 3 ? flash : '', at(`rotate(${turn} 218 118)`, tool));
}

function seal(colours, sign, sparks) {
  const region = { region: [-20, -20, 240, 240] };
  return picture(440, 440,
    at('rotate(-8 100 100)',
      through(clay(5, region),
        shape(star(100, 100, 92, 22, 0.92), linear(0.9, 0, 0.1, 1, ...colours),
          `stroke="${colours[1]}" stroke-width="6" stroke-linejoin="round"`)),
      disc(100, 100, 68, 'none', 'stroke="#fff" stroke-width="5" opacity=".85"'),
      line(sign, mix(colours[1], '#2a1440', 0.45), 30), through(clay(3, region), line(sign, '#fffdf2', 20)), sparks), [
    0,
    0,
    200,
    200,
  ]);
}

// ---- what a player without a portrait shows: a corner of the forest
const forestPortrait = () =>
  picture(256, 256,
    box(0, 0, 64, 64, 0, linear(0.7, 0, 0.3, 1, '#fff3c4', '#cfe8b0/.5', '#7cc25f')) +
      disc(48, 14, 18, glow('#fffbe0', 1)) + at('translate(1 12) scale(1.15)', worn('evergreen-tree', 90)) +
      at('translate(24 4) scale(1.35)', worn('deciduous-tree', 90)) +
      shape('M-4 50Q18 42 36 50T70 48V70H-4Z', linear(0.8, 0, 0.2, 1, '#b7e67a', '#4f9f5a'), `filter="${clay(2)}"`) +
      faint(0.9, at('translate(8 46) scale(.4)', worn('mushroom', 40))), [0, 0, 64, 64]);

// ---- the five floors of a sector
const FLOORS = [
  ['happy-skull', 'leaf'],
  ['death-skull', 'sky'],
  ['horned-skull', 'honey'],
  ['daemon-skull', 'coral'],
  ['crowned-skull', 'plum'],
];

exports.pictures = [
  ...[
    ['slider', () => slider(false)],
    ['slider_hover', () => slider(true)],
    ['toggle_on', () => toggle(true)],
    ['toggle_off', () => toggle(false)],
  ].map(([name, draw]) => ({ file: `assets/ui/imagegen_v0769/warm_glint/${name}.png`, draw })),
  { file: 'assets/ui/v0842/cursor_normal.png', draw: arrow },
  { file: 'assets/ui/v0842/cursor_harvest.png', draw: () => pointer('@sickle') },
  { file: 'assets/ui/v0842/cursor_water.png', draw: () => pointer('@watering-can') },
  { file: 'assets/ui/v0842/cursor_busy.png', draw: () => pointer('hourglass-done') },
  { file: 'assets/ui/v0842/star.png', draw: () => ratingStar(128, 2.4) },
  { file: 'assets/ui/v0842/star_small.png', draw: () => ratingStar(64, 3.8) },
  ...TIERS.map((tier) => ({ file: `assets/ui/v0827/frame_${tier.id}.png`, draw: () => portraitFrame(tier) })),
  ...['google', 'facebook', 'guest'].map((name) => ({ file: `assets/ui/login/${name}.png`, draw: () => signIn(name) })),
  { file: 'assets/ui/facebook/facebook_logo.png', draw: () => signIn('facebook') },
  { file: 'assets/ui/discord/discord_logo.png', draw: () => signIn('discord') },
  { file: 'assets/ui/imagegen_v0769/base/forest.png', draw: forestPortrait },
  ...iconTable('assets/ui/imagegen_v0769/base', { size: 192, shown: 48 }, 'lock_grey  locked tint:250 sat:.08'),
  ...iconTable('assets/ui/locks', { size: 96, shown: 22 }, `
    item_lock     locked
    item_unlock   unlocked tint:130 sat:.55`),
  ...FLOORS.map(([sign, tone], i) => ({
    file: `assets/ui/difficulty/floor_${i + 1}.png`,
    draw: () => badgePicture(128, sign, tone, { shown: 40, scale: 1.1, metal: i > 3 ? 'gold' : 'cream' }),
  })),
  { file: 'assets/ui/forge/hammer.png', draw: () => picture(1536, 256, SWING.map(hammer).join('')) },
  {
    file: 'assets/ui/forge/success.png',
    draw: () =>
      seal(['#b8ea6a', '#2f9a58'], 'M68 102L92 126L136 76',
        spark(160, 42, 20) + spark(36, 60, 12) + spark(150, 164, 10)),
  },
  { file: 'assets/ui/forge/failed.png', draw: () => seal(['#ff9a70', '#d8374a'], 'M72 72L128 128M128 72L72 128', '') },
];

// The ribbon that a victory is written on: satin in folds, hemmed with gold.
'use strict';
const { at, blur, clay, disc, drop, line, linear, picture, rim, shape, star, through } = require('./kit');

const SIZE = [640, 150]; // as it is shown; words stand around (320, 70)
const AREA = { region: [-20, -20, 680, 200] };
const toy = (size, o) => clay(size, { ...AREA, ...o });

const SATIN = linear(0, 0, 0, 1, '#ff7f7a', '#e8485f/.45', '#b4274f'),
  BEHIND = linear(0, 0, 0, 1, '#c9355a', '#8e1c47'),
  FOLD = '#5e1038',
  GOLD = linear(0, 0, 0, 1, '#fff3b8', '#ffc94a/.5', '#e08a26');

// One end hangs behind the band, with a notch cut into it.
const end = () =>
  through(toy(3), shape('M150 50C112 44 70 58 22 48L48 88L20 130C70 140 112 126 150 132Z', BEHIND)) +
  line('M140 60C108 55 74 66 42 59', '#ffd873', 3, 'opacity=".8"') +
  line('M140 121C108 117 72 128 40 121', '#ffd873', 3, 'opacity=".8"') +
  shape('M104 110L150 132V108Z', FOLD);

function ribbon() {
  const band = 'M100 34Q320 14 540 34V112Q320 92 100 112Z';
  const shine = ['M176 29L206 27L188 103L158 106Z', 'M430 24L446 25L430 101L414 100Z'].map((d) => shape(d, '#fff', 'opacity=".13"')).join('');
  const hem = (y) => line(`M104 ${y}Q320 ${y - 20} 536 ${y}`, '#8e1c47', 6, 'opacity=".35"') + line(`M104 ${y - 1}Q320 ${y - 21} 536 ${y - 1}`, GOLD, 4);
  const stars = through(toy(2), shape(star(320, 22, 21, 5, 0.5), GOLD), shape(star(278, 25, 11, 5, 0.5), GOLD), shape(star(362, 25, 11, 5, 0.5), GOLD));
  return picture(SIZE[0] * 2, SIZE[1] * 2,
    through(drop(0, 6, 6, { opacity: 0.4, ...AREA }),
      through(rim(2.4, { colour: '#3a0f30', opacity: 0.75, ...AREA }),
        end(), at('translate(640 0) scale(-1 1)', end()),
        through(toy(4), shape(band, SATIN)), shine, hem(43), hem(104), stars)), [0, 0, ...SIZE]);
}

const pictures = [{ file: 'assets/ui/victory_ribbon.png', encode: { quality: 92, alpha: 95 }, draw: ribbon }];
module.exports = { pictures };

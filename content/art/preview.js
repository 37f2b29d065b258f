// What the layout preview of the battle screen shows: cut from the first stage and from the game's own figures.
'use strict';
const { picture, box, linear, polygon } = require('./kit');
const { MAPS, bake } = require('./stages/pictures');
const { parapetOutline } = require('./stages/stone');
const { hero_socket: SOCKET } = require('./stages/places.json');
const { hero } = require('./heroes/figure');
const { FIELD_SCALE, SEAT } = require('./heroes/frames');

const ROOT = 'assets/quillet_v1/';

// The stage is moved a little, so that its nest stands where the preview puts the hero.
const LEFT = 56, WIDTH = 1280 - LEFT, GROWN = 1280 / WIDTH;
const field = bake(MAPS.desert_bunker, 1);
const part = (x, y, width, height) => () =>
  field()
    .extract({ left: Math.round(LEFT + x / GROWN), top: y, width: Math.round(width / GROWN), height })
    .resize(width, height, { fit: 'fill' });

// Jane as far as the nest's front does not hide her, for the box in which the preview shows her.
function jane() {
  const [x, y, width, height] = [148, 247, 184, 168], view = [LEFT + x / GROWN, y, width / GROWN, height];
  const place = `translate(${SOCKET}) scale(${FIELD_SCALE}) translate(${SEAT.map((v) => -v)})`;
  const front = polygon(parapetOutline(), '#000');
  const seen = `<mask id="seen" maskUnits="userSpaceOnUse" x="0" y="0" width="1280" height="720"><path d="M0 0H1280V720H0Z" fill="#fff"/>${front}</mask>`;
  return picture(width * 3, height * 3, `${seen}<g mask="url(#seen)"><g transform="${place}">${hero('jane', { view: 'aim' }).svg}</g></g>`, view);
}

// As another recipe draws it.
const same = (recipe, file) => () => require(recipe).pictures.find((p) => p.file === file).draw();

// Shapes that are shown at any size are kept as they are.
const drawing = (width, height, body) => () => Buffer.from(picture(width, height, body));
const bar = (...colours) => drawing(340, 20, box(1, 1, 338, 18, 9, linear(0, 0, 0, 1, ...colours), 'stroke="#fff" stroke-opacity=".85" stroke-width="2"'));

const pictures = [
  { file: `${ROOT}background.png`, draw: part(0, 0, 1280, 600) },
  { file: `${ROOT}ground.png`, draw: part(0, 350, 1280, 240) },
  { file: `${ROOT}bunker.png`, draw: part(-10, 290, 430, 290) },
  { file: `${ROOT}hero.png`, draw: jane },
  { file: `${ROOT}portrait.png`, draw: same('./heroes/pictures', 'assets/heroes/jane/portrait.png') },
  { file: `${ROOT}zombie.png`, draw: same('./monsters/pictures', 'assets/soft_diorama_v1/enemies/zombie_a.png') },
  { file: `${ROOT}boss.png`, draw: same('./monsters/pictures', 'assets/soft_diorama_v1/enemies/boss.png') },
  { file: `${ROOT}ui/bar_health.svg`, draw: bar('#9fe08c', '#4fae6a') },
  { file: `${ROOT}ui/bar_track.svg`, draw: bar('#8d8797', '#b3aebd') },
  { file: `${ROOT}ui/slot.svg`, draw: drawing(110, 110, box(2, 2, 106, 106, 16, linear(0, 0, 0, 1, '#ffffff', '#e6e2ea'), 'fill-opacity=".8" stroke="#fff" stroke-width="3"')) },
];

module.exports = { pictures };

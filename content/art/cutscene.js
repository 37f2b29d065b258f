// What plays before a precious card: an orb that gathers light, or for gems a lotus that opens. Three parts follow each
// other as far as the rarity goes: violet, gold, all colours. Full-screen frames, 24 a second; the game fades to white.
'use strict';
const { linear, radial, shape, disc, oval, box, line, at, star, chance, round, blur, mix, picture, glow, radialAt } =
  require('./kit');
const { gem } = require('./gems');
const { RAINBOW, spark } = require('./cards/frames');

const W = 960, H = 540, CX = W / 2, CY = 250;
const PARTS = { sr: { frames: 38, from: 0 }, ssr: { frames: 26, from: 1 }, ur: { frames: 32, from: 2 } };
const LIGHT = [['#f2e0ff', '#b07cff', '#4a2a9c'], ['#fffbe0', '#ffc24a', '#b8561c'], ['#ffffff', '#ff9fd6', '#6a4fe0']];

const ease = (t) => t * t * (3 - 2 * t);
// The colours at time t (0 to 3): each part begins with a quick change from the one before.
function coloursAt(t) {
  const part = Math.min(2, Math.floor(t)), into = Math.min(1, (t - part) * 5);
  return part === 0 ? LIGHT[0] : LIGHT[part].map((c, i) => mix(LIGHT[part - 1][i], c, ease(into)));
}
const hue = (i, t) => RAINBOW[Math.floor(i + t * 10) % RAINBOW.length];

function backdrop(t, [, middle, deep]) {
  const r = chance(5), power = t / 3;
  const stars = Array.from({ length: 70 },
    () => disc(r(W), r(H), r(0.6, 2), '#fff', `opacity="${round(r(0.2, 0.8) * (1 - power * 0.5))}"`)).join('');
  return box(0, 0, W, H, 0,
    radial(0.5, 0.46, 0.75, mix(deep, '#0c0820', 0.45 - power * 0.25), mix(deep, '#0c0820', 0.78) + '/.55',
      '#0b0716')) + stars + disc(CX, CY, 260 + 60 * t, glow(middle, 0.25 + power * 0.45));
}

function rays(t, [pale, middle]) {
  const strength = Math.max(0, t - 0.55) / 2.45, count = 18 + Math.floor(t) * 6, r = chance(8);
  if (!strength) return '';
  const ray = (i) => {
    const a = (i / count) * Math.PI * 2 + t * 0.35, length = (220 + 420 * strength) * r(0.6, 1.1), w = r(0.02, 0.055);
    const tip = (d) => `${round(CX + length * Math.cos(a + d))} ${round(CY + length * Math.sin(a + d))}`;
    const colour = t > 2 ? hue(i, t) : i % 2 ? pale : middle;
    return shape(`M${CX} ${CY}L${tip(-w)}L${tip(w)}Z`,
      radialAt(CX, CY, round(length), colour, `${colour}@.8/.5`, `${colour}@0`));
  };
  return `<g opacity="${round(0.2 + strength * 0.5)}" filter="${blur(5)}">${
    Array.from({ length: count }, (_, i) => ray(i)).join('')
  }</g>`;
}

// Motes that spiral in; each has its own moment.
function gathering(t, [pale, middle]) {
  const r = chance(17);
  return Array.from({ length: 64 }, (_, i) => {
    const p = (t * r(0.8, 1.3) + r()) % 1, a = r(6.283) + p * 2.4, far = (1 - p) * (1 - p) * 460 + 50,
      size = r(2, 6) * (0.4 + p), x = CX + far * Math.cos(a), y = CY + far * Math.sin(a) * 0.8;
    const back = 26 * (1 - p) + 8,
      tail = line(
        `M${round(x)} ${round(y)}L${round(x + back * Math.cos(a - 0.5))} ${round(y + back * Math.sin(a - 0.5) * 0.8)}`,
        t > 2 ? hue(i, t) : middle,
        size * 0.5,
        'opacity=".55"',
      );
    return tail + disc(x, y, size * 0.6, pale, `opacity="${round(Math.min(1, p * 4))}"`);
  }).join('');
}

// The ring of light that runs outwards when a part begins.
function shock(t) {
  const part = Math.floor(t), into = t - part;
  if (!part || into > 0.55) return '';
  const out = 1 - Math.pow(1 - into / 0.55, 2), colour = LIGHT[Math.min(2, part)][0], fade = 1 - into / 0.55;
  return [1, 0.72].map((k) =>
    `<circle cx="${CX}" cy="${CY}" r="${round(60 + out * 560 * k)}" fill="none" stroke="${colour}" stroke-width="${
      round(4 + 40 * fade * k)
    }" opacity="${round(fade * 0.6)}" filter="${blur(10)}"/>`
  ).join('') + disc(CX, CY, 90 + 300 * out, glow('#ffffff', fade * 0.9));
}

function orb(t, [pale, middle, deep]) {
  const pulse = Math.sin(t * 16) * 2 * (0.3 + t / 3), r = 62 + t * 9 + pulse, tilt = t * 50;
  const swirl = Array.from({ length: 5 }, (_, i) => {
    const a = i * 1.2566 + t * 5;
    return line(
      `M${CX} ${CY}Q${round(CX + r * 0.7 * Math.cos(a))} ${round(CY + r * 0.7 * Math.sin(a))} ${
        round(CX + r * 0.86 * Math.cos(a + 1.1))
      } ${round(CY + r * 0.86 * Math.sin(a + 1.1))}`,
      t > 2 ? hue(i, t) : pale,
      7,
      `opacity=".6" filter="${blur(2)}"`,
    );
  }).join('');
  const ring = (size, turn, i) =>
    at(`translate(${CX} ${CY}) rotate(${round(turn)})`,
      oval(0, 0, size, size * 0.28, 'none', `stroke="${t > 2 ? hue(i, t) : middle}" stroke-width="3.4" opacity=".85"`),
      Array.from({ length: 5 }, (_, k) => {
        const a = k * 1.2566 + t * 4;
        return shape(star(size * Math.cos(a), size * 0.28 * Math.sin(a), 8, 4, 0.3), pale);
      }).join(''));
  return disc(CX, CY, r * 2, glow(pale, 0.5 + t * 0.15)) + ring(r + 46, -18 + tilt * 0.3, 0) +
    ring(r + 66, 24 - tilt * 0.24, 2) +
    disc(CX, CY, r, radial(0.62, 0.3, 0.85, '#ffffff', pale + '/.22', middle + '/.6', deep)) + swirl +
    disc(CX, CY, r * (0.3 + 0.2 * t), glow('#ffffff', 0.95)) +
    line(
      `M${round(CX + r * 0.3)} ${round(CY - r * 0.78)}Q${round(CX + r * 0.72)} ${round(CY - r * 0.56)} ${
        round(CX + r * 0.82)
      } ${round(CY - r * 0.12)}`,
      '#fff',
      6,
      'opacity=".85"',
    );
}

// Three rings of petals, one for each part; the stone in its middle wakes with them.
function lotus(t, [pale]) {
  const layer = (n, count, length, width) => {
    const open = ease(Math.max(0, Math.min(1, (t - n * 0.92) * 1.15 + 0.12))), [light, middle, deep] = LIGHT[n];
    if (!open) return '';
    return Array.from({ length: count }, (_, i) => {
      const a = (i / count) * 360 + n * 14, l = length * (0.25 + 0.75 * open), w = width * (0.35 + 0.65 * open);
      return at(`rotate(${round(a)})`,
        shape(
          `M0 0C${round(-w)} ${round(-l * 0.35)} ${round(-w * 0.8)} ${round(-l * 0.8)} 0 ${round(-l)}C${
            round(w * 0.8)
          } ${round(-l * 0.8)} ${round(w)} ${round(-l * 0.35)} 0 0Z`,
          linear(0.5, 0, 0.5, 1, n === 2 ? mix(hue(i, 0), '#ffffff', 0.4) : light, n === 2 ? hue(i, 0) : middle, deep),
          'opacity=".93"',
        ), line(`M0 -8V${round(-l * 0.8)}`, '#fff', 1.6, 'opacity=".45"'));
    }).join('');
  };
  const size = 84 + t * 14 + Math.sin(t * 14) * 2;
  return at(`translate(${CX} ${CY + 10}) scale(1 .86) rotate(${round(t * 16)})`, layer(2, 14, 236, 44),
    layer(1, 11, 186, 44), layer(0, 9, 138, 42)) +
    disc(CX, CY, 120 + t * 24, glow(pale, 0.85)) +
    at(`translate(${round(CX - size / 2)} ${round(CY - size / 2)}) scale(${round(size / 32)})`, gem('diamonds'));
}

const CLIPS = { orb, lotus };

function frame(clip, t) {
  const colours = coloursAt(t), r = chance(31);
  const glitter = Array.from({ length: Math.round(8 + t * 14) },
    () => spark(r(W), r(H), r(3, 15) * Math.abs(Math.sin(t * 6 + r(6))) + 0.5, 0.9)).join('');
  return picture(W, H,
    backdrop(t, colours) + rays(t, colours) + gathering(t, colours) + CLIPS[clip](t, colours) + shock(t) + glitter);
}

exports.pictures = Object.keys(CLIPS).flatMap((clip) =>
  Object.entries(PARTS).flatMap(([part, { frames, from }]) => Array.from({ length: frames }, (_, i) => (
    {
      file: `assets/vfx/gacha/cutscene/${clip}/${part}/f${String(i).padStart(2, '0')}.jpg`,
      draw: () => frame(clip, from + i / frames),
      encode: { quality: 74 },
    }
  )))
);

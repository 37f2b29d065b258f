// The light of each battlefield by its map's id, for its land and for the monsters that belong there: the colour of shadows and how dark they
// are, the two colours of the toy light (see clay.js), and the tinge it gives to every colour.
'use strict';
module.exports = {
  desert_bunker: { shadow: '#5a2a55', dim: 0.36, light: {}, tinge: '#ffffff' },
  city_rooftops: {
    shadow: '#0b0c35',
    dim: 0.5,
    light: { light: '#cfe4ff', lightness: 0.64, shade: '#0c0c3c', shadiness: 0.55 },
    tinge: '#d2d8ff',
  },
  haunted_school: {
    shadow: '#12283a',
    dim: 0.46,
    light: { light: '#f0ffc8', lightness: 0.58, shade: '#142a48', shadiness: 0.5 },
    tinge: '#e2f2e2',
  },
  storm_harbor: {
    shadow: '#1c2440',
    dim: 0.4,
    light: { light: '#fff6d8', lightness: 0.56, shade: '#1f2a58', shadiness: 0.46 },
    tinge: '#eef2fa',
  },
  night_hospital: {
    shadow: '#2a1040',
    dim: 0.46,
    light: { light: '#ffe0d0', lightness: 0.56, shade: '#2c1258', shadiness: 0.48 },
    tinge: '#f2dcf4',
  },
  arena: {
    shadow: '#150a3c',
    dim: 0.5,
    light: { light: '#e0d0ff', lightness: 0.6, shade: '#160a4a', shadiness: 0.52 },
    tinge: '#e2d8ff',
  },
};

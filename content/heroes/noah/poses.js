// Noah leans back under the weight of the water.
'use strict';
const { HIP, cheer } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [290, 312, -62], hands: { near: HIP }, tilt: -5 },
  cheer: cheer([84, 214, -14]),
  reloadSounds: { garden_water: 0.15 },
};

// Rose holds the can as if it were full.
'use strict';
const { cheer } = require('../../art/heroes/moves');

module.exports = {
  stand: { gun: [222, 338, -30], tilt: 4 },
  cheer: cheer([88, 224, -8, 'palm'], { gun: [284, 304, -34], tilt: 6, mouth: 'smile' }),
  reloadSounds: { garden_plant: 0.2 },
};

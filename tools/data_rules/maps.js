// Stages and their battlefields. A stage whose map breaks one of these rules cannot be entered.
'use strict';

const within = (value, low, high) => typeof value === 'number' && value >= low && value <= high;
const point = value => Array.isArray(value) && value.length === 2 && within(value[0], -2560, 2560) && within(value[1], -1440, 1440);
const box = value =>
  Array.isArray(value) && value.length === 4 && value.every(n => within(n, -2560, 2560)) && value[2] > 0 && value[3] > 0;
const transform = value =>
  Boolean(value) &&
  [
    [value.position, -2560, 2560],
    [value.scale, 0.25, 2.5],
  ].every(([pair, low, high]) => Array.isArray(pair) && pair.length === 2 && pair.every(n => within(n, low, high)));

// Two edges meet when the ends of each lie on different sides of the other.
const side = ([ax, ay], [bx, by], [cx, cy]) => Math.sign((bx - ax) * (cy - ay) - (by - ay) * (cx - ax));
const cross = (a, b, c, d) => side(a, b, c) !== side(a, b, d) && side(c, d, a) !== side(c, d, b);
function simple(outline) {
  const edges = outline.map((from, at) => [from, outline[(at + 1) % outline.length]]);
  if (outline.length < 3 || outline.length > 128 || edges.some(([a, b]) => Math.hypot(a[0] - b[0], a[1] - b[1]) < 1)) return false;
  return !edges.some((one, i) =>
    edges.some((other, j) => j > i + 1 && !(i === 0 && j === edges.length - 1) && cross(...one, ...other)),
  );
}

module.exports = function maps(load, fail) {
  const { stages, difficulty_floors: floors, campaigns } = load('core/stages.json'),
    art = load('scene_art.json');

  function layout(document, where, id) {
    if (document.schema_version !== 1 || !transform(document.hero) || !Object.values(document.ui).every(transform))
      fail(`${where}: the layout of the screen`);
    if (id && (document.map !== id || !Array.isArray(document.strokes))) fail(`${where}: the layout belongs to another map`);
  }

  function map(id) {
    const where = `published_maps, ${id}`,
      document = load(`published_maps/${id}.json`),
      p = document.profile;
    if (document.schema_version !== 1 || document.published_version !== 1 || document.id !== id) fail(`${where}: the heading`);
    if (String(p.canvas_size) !== '1280,720' || !p.background_file) fail(`${where}: the picture`);
    for (const key of ['hero_socket', 'bunker_hit', 'muzzle_offset', 'recoil_direction'])
      if (!point(p[key])) fail(`${where}: ${key}`);
    for (const key of ['hero_visible_rect', 'plus_rect']) if (!box(p[key])) fail(`${where}: ${key}`);
    for (const [key, low, high] of [
      ['hero_scale', 0.25, 2.5],
      ['slot_scale', 0.25, 2.5],
      ['hero_rotation', -360, 360],
      ['hero_z_index', 1, 19],
      ['parapet_z_index', 20, 90],
    ])
      if (!within(p[key], low, high)) fail(`${where}: ${key} is ${p[key]}`);
    const painted = (p.boundary_strokes || []).some(stroke => !stroke.erase);
    if (p.boundary_enabled !== true || !(p.parapet_outline.length ? simple(p.parapet_outline) : painted))
      fail(`${where}: the wall before the hero is no simple shape`);
    const { x, min_y: top, max_y: bottom } = p.enemy_spawn,
      stop = y => p.enemy_stop.base_x + (y - p.enemy_stop.lane_top) * p.enemy_stop.slope;
    if (!within(x, 0, 1600) || !within(top, 100, 700) || !within(bottom, top + 20, 700))
      fail(`${where}: monsters have no place to enter`);
    if (![top, bottom].every(y => within(stop(y), 0, x - 20))) fail(`${where}: monsters would stop outside the field`);
    layout(p.layout, where, id);
  }

  function places() {
    if (String(stages.map(stage => stage.id)) !== 'stage_01,stage_02,stage_03,stage_04,stage_05')
      fail('stages: five sectors in order');
    if (String(floors.map(floor => floor.floor)) !== '1,2,3,4,5') fail('stages: five difficulties in order');
    for (const key of ['monster_hp_multiplier', 'monster_damage_multiplier', 'reward_multiplier'])
      if (floors.some((floor, at) => !(floor[key] > (at ? floors[at - 1][key] : 0))))
        fail(`stages: ${key} must rise with the difficulty`);
    for (const stage of stages) {
      if (typeof stage.enabled !== 'boolean') fail(`stages: ${stage.id} must say whether it is open`);
      for (const key of ['display_name', 'description', 'story']) if (!stage[key]) fail(`stages: ${stage.id} has no ${key}`);
      map(stage.map_id);
    }
    if (campaigns.some(campaign => campaign.stage_ids.some(id => !stages.some(stage => stage.id === id))))
      fail('stages: a campaign leads nowhere');
  }

  function scene() {
    if (art.active_map_profile !== stages[0].map_id) fail('scene_art: the game begins on another map than the first stage');
    if (!art.zombies.length || art.zombies.some(zombie => !zombie.sheet || !zombie.file) || !art.boss.file)
      fail('scene_art: a monster without a picture');
    for (const [id, look] of Object.entries(art.hero_visuals)) {
      if (!/^[0-9a-f]{6}$/.test(look.color)) fail(`scene_art: ${id} has no colour to stand before`);
      if (!look.field_file || !(look.field_width > 0)) fail(`scene_art: ${id} has no picture for the wall`);
      for (const key of ['field_seat_anchor', 'field_muzzle_anchor'])
        if (!(look[key] || []).every(share => within(share, 0, 1)) || !look[key]) fail(`scene_art: ${key} of ${id}`);
    }
    const mission = load('mission_layout.json');
    layout(mission, 'mission_layout');
  }

  for (const rules of [places, scene]) rules();
};

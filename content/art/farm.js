// The garden's goods: what grows, what is cooked from it, and the tools of the trade.
'use strict';
const { picture, through, clay, linear, box, oval, line, blur, faint, chance, iconTable } = require('./kit');

// A plot: soil in a wooden frame, seen from the front and above. Plants stand in the middle of the soil.
function bed() {
  const r = chance(11), wood = linear(0.6, 0, 0.4, 1, '#f2c893', '#c58d62/.45', '#8b5a50');
  const region = { region: [-6, -6, 158, 107] };
  const rows = [30, 43, 56].map((y) =>
    line(`M22 ${y}Q73 ${y + 3} 124 ${y}`, '#5a343c', 5, 'opacity=".4"') +
    line(`M22 ${y - 3}Q73 ${y} 124 ${y - 3}`, '#c08a64', 2, 'opacity=".55"')
  ).join('');
  const crumbs = Array.from({ length: 26 },
    () => oval(r(20, 126), r(26, 66), r(0.8, 2), r(0.6, 1.3), r() > 0.5 ? '#5a343c' : '#c99a74', 'opacity=".55"')).join(
      '',
    );
  return picture(438, 285, oval(70, 84, 66, 8, '#2c1a34', `opacity=".3" filter="${blur(3)}"`) +
    through(clay(2.2, region), box(6, 14, 134, 20, 6, linear(0, 0, 0, 1, '#d9a878', '#96664f'))) +
    through(clay(2, { ...region, light: '#3f2330', shade: '#d9a06c', shadiness: 0.4, lightness: 0.35 }),
      box(12, 19, 122, 56, 8, linear(0.5, 0, 0.5, 1, '#6f463f', '#a06c4f'))) +
    rows + crumbs +
    through(clay(2.4, region), box(4, 66, 138, 21, 6, wood)) + line('M10 77H136', '#8b5a50', 1.4, 'opacity=".5"') +
    through(clay(2, region), box(2, 12, 12, 76, 5, wood), box(132, 12, 12, 76, 5, wood)) +
    faint(0.7, line('M15 70H131', '#fff0cf', 1.4)), [0, 0, 146, 95]);
}

exports.pictures = [
  ...iconTable('assets/farm/v088/crops', { size: 256, shown: 70 }, `
    carrot      carrot
    lettuce     leafy-green
    tomato      tomato
    potato      potato
    wheat       wheat/honey
    corn        ear-of-corn
    bean        pea-pod
    mushroom    brown-mushroom
    rice        sheaf-of-rice
    berry       blueberries
    pepper      hot-pepper
    pumpkin     @pumpkin`),

  ...iconTable('assets/farm/v088/foods', { size: 288, shown: 90 }, `
    roasted_carrot       fork-and-knife-with-plate + carrot 6,5,19
    lettuce_salad        green-salad
    tomato_soup          @tomato-soup
    baked_potato         potato + butter 9,4,15
    camp_bread           bread
    herb_corn            ear-of-corn + herb 1,13,18
    mushroom_soup        @mushroom-soup
    bean_stir_fry        shallow-pan-of-food + beans 9,9,13
    wayfarer_stew        pot-of-food
    watcher_sandwich     sandwich
    mushroom_rice        cooked-rice + brown-mushroom 9,-2,15
    pumpkin_pie          pie + @pumpkin 9,8,13
    wild_risotto         @risotto
    campfire_vegetables  shallow-pan-of-food + bell-pepper 8,6,11 + tomato 14,12,10
    berry_tart           pie tint:330 + blueberries 8,7,16
    golden_soup          @golden-soup
    guardian_feast       fork-and-knife-with-plate + poultry-leg 6,3,20
    king_stew            pot-of-food tint:350 + crown 9,-3,14
    starlight_rice       @star-rice
    hunter_feast         fork-and-knife-with-plate + meat-on-bone 5,3,22`),

  ...iconTable('assets/farm/v088/kit', { size: 192, shown: 60 }, `
    seeds           @seed-bag
    harvest         @sickle
    sickle          @sickle
    watering_can    @watering-can
    seed_bag        @seed-bag
    sprout          seedling
    young           @young
    plus            @plus
    lock            locked`),
  ...iconTable('assets/farm/v088/kit', { size: 300, shown: 145 }, `
    sprinkler       @sprinkler`),
  { file: 'assets/farm/v088/kit/bed.png', size: [438, 285], draw: bed },
];

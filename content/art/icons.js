// Icons of the interface: signs on buttons, menu pictures, currencies and settings.
'use strict';
const { iconTable } = require('./kit');

const WARM = 'assets/ui/imagegen_v0769', ACTIONS = 'assets/ui/glass_ink_v085/actions';

// Close, plus and minus are recoloured by lightness in dark themes, so their rim is darker than others'.
const GLYPH = { size: 128, shown: 30, colour: '#1c0f20' };

exports.pictures = [
  ...iconTable(WARM, GLYPH, `
    close            @close
    plus             @plus`),
  ...iconTable(ACTIONS, GLYPH, `
    minus            @minus`),

  ...iconTable(WARM, { size: 128, shown: 30 }, `
    forward          @forward
    check            @check
    chevron_down     @down
    speed            @speed`),

  ...iconTable(WARM + '/base', { size: 192, shown: 48 }, `
    missions         crossed-swords
    boss             death-skull/plum
    character        @hero
    crew             @crew
    guild            castle
    loadout          backpack
    item             package
    upgrade          upgrade/coral
    shop             shopping-bags
    lucky_draw       @cards
    fusion           puzzle-piece
    collection       books
    leaderboard      trophy
    achievement      sports-medal
    daily            calendar
    event            party-popper
    settings         cog/slate
    mail             love-letter
    more             @more
    back             @back
    currency_outline money-bag
    boss_parts       claws/coral
    coin             @coin
    crystal          @crystal
    lock             locked
    account          identification-card
    monster          ogre`),

  ...iconTable(ACTIONS, { size: 128, shown: 30 }, `
    sell             label
    logout           @leave
    power            @power
    stats            bar-chart
    talent           brain
    help             @help
    gift             wrapped-gift
    reset            @reset
    refresh          @refresh
    home             house
    play             @play
    pause            @pause
    auto_pick        @wand
    open             @chest-open
    equip            t-shirt tint:170
    forge            @anvil
    online           globe-with-meridians
    flag             triangular-flag
    shield           shield
    search           @search
    save             floppy-disk tint:215 lift:.16
    choose_card      @card
    pickaxe          pick
    grid             @grid
    sort             @sort
    filter           @filter
    learn            graduate-cap/plum
    swords           crossed-swords
    members          @members`),

  ...iconTable(WARM + '/currency', { size: 192, shown: 48 }, `
    cash             @cash
    ticket           ticket`),

  ...iconTable(WARM + '/settings', { size: 128, shown: 30 }, `
    display          desktop-computer
    sound            speaker-high-volume
    gameplay         video-game tint:262 lift:.2`),

  ...iconTable(WARM + '/hud', { size: 128, shown: 30 }, `
    wood             wood
    blood            drop-of-blood
    silver           @silver
    equipment        safety-vest tint:170
    skill_rifle      heavy-bullets/honey
    skill_grenade    @grenade
    skill_aimbot     bullseye`),

  ...iconTable(WARM + '/guild', { size: 192, shown: 48 }, `
    stash            @chest`),

  ...iconTable('assets/ui/menu', { size: 128, shown: 36 }, `
    game_guide       open-book`),
  ...iconTable('assets/ui/v0827', { size: 128, shown: 30 }, `
    refresh          @refresh`),
  ...iconTable('assets/ui/v086', { size: 128, shown: 40 }, `
    set_stone        rune-stone/leaf
    reroll           game-die
    market           @stall
    fireball         comet`),
  ...iconTable('assets/ui/v087', { size: 192, shown: 48 }, `
    food             pot-of-food`),
  ...iconTable('assets/ui/run_hud', { size: 96, shown: 27 }, `
    skull            death-skull/cream`),
];

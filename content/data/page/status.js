// What a phone's browser knows of its battery, kept up to date for the game to read.
(function () {
  'use strict';
  const status = window.__trelvoStatus = window.__trelvoStatus || {};
  if (status.started) return;
  status.started = true;
  if (!navigator.getBattery) return;
  navigator.getBattery().then((battery) => {
    const note = () => { status.level = battery.level; status.charging = battery.charging; };
    note();
    battery.addEventListener('levelchange', note);
    battery.addEventListener('chargingchange', note);
  }).catch(() => {});
}());

module.exports = { renderScore() {}, renderPlace() {}, scoreSources: () => [], placeSources: () => [] };

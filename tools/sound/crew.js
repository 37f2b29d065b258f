// Spreads work over all cores: as many processes as there are cores (or TRELVO_BAKE_JOBS) take one job after the
// other. A job is { task, ... }, where `task` names one of the functions below.
const os = require('os');
const { fork } = require('child_process');

const TASKS = {
  render: job => require('./render').render(job),
  check: job => require('./check').faults(job),
  solo: job => require('./portrait').solo(job),
};

/** Runs the jobs in their order; answers one { job, answer } or { job, error } for each. `tell` hears how many are done. */
function run(jobs, tell = () => {}) {
  const queue = [...jobs], done = [];
  const lane = () => new Promise(finish => {
    const worker = fork(__filename);
    let job;
    const next = () => {
      job = queue.shift();
      if (job) worker.send(job);
      else worker.disconnect();
    };
    worker.on('message', result => { done.push({ job, ...result }); tell(done.length); next(); });
    worker.on('exit', () => {
      if (job) done.push({ job, error: 'its process ended' });
      finish(queue.length ? lane() : undefined);
    });
    next();
  });
  const lanes = Math.min(queue.length, Number(process.env.TRELVO_BAKE_JOBS) || os.cpus().length);
  return Promise.all(Array.from({ length: lanes }, lane)).then(() => done);
}

if (require.main === module) {
  process.on('message', job => {
    try {
      process.send({ answer: TASKS[job.task](job) });
    } catch (error) {
      process.send({ error: error.message });
    }
  });
}

module.exports = { run };

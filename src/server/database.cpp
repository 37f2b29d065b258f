/*
 * Carries out SQL on one SQLite connection and gives the rows back as dictionaries. Commands go
 * through ask_with(); what fails goes on to give_up(), which notes the problem and, inside a step,
 * sets failed_ so that the rest of the step asks nothing. undo() ends a step, kept or not, and
 * clears that state. open() takes the file for itself and checks it; copy() and go_on_from_copy()
 * carry on from the files as they stood after some command.
 */
#include "server/database.h"
#include <algorithm>
#include <sqlite3.h>
#include <utility>
#include "base/files.h"
#include "base/journal.h"
#include "base/must.h"
#include "base/text.h"

namespace {

void bind(sqlite3_stmt* statement, int place, const Value& value) {
  switch (value.kind()) {
    case Value::TEXT: sqlite3_bind_text(statement, place, value.text().data(), int(value.text().size()), SQLITE_TRANSIENT); break;
    case Value::REAL: sqlite3_bind_double(statement, place, value.real()); break;
    case Value::FLAG: sqlite3_bind_int(statement, place, value.flag()); break;
    case Value::WHOLE: sqlite3_bind_int64(statement, place, value.whole()); break;
    default: sqlite3_bind_null(statement, place);
  }
}

Value column(sqlite3_stmt* statement, int place) {
  switch (sqlite3_column_type(statement, place)) {
    case SQLITE_INTEGER: return int64_t(sqlite3_column_int64(statement, place));
    case SQLITE_FLOAT: return sqlite3_column_double(statement, place);
    case SQLITE_NULL: return {};
    default: return std::string(static_cast<const char*>(sqlite3_column_blob(statement, place)), size_t(sqlite3_column_bytes(statement, place)));
  }
}

// What can befall a disk. All else is a mistake of ours.
bool is_machines(int code) {
  constexpr int TROUBLE[] = {SQLITE_FULL, SQLITE_IOERR, SQLITE_READONLY, SQLITE_CANTOPEN, SQLITE_PERM, SQLITE_BUSY, SQLITE_CORRUPT, SQLITE_NOTADB, SQLITE_NOMEM};
  // The low byte is the plain code, the rest tells details: SQLITE_IOERR_READ is 266, and 266 &
  // 0xff is 10, SQLITE_IOERR.
  return std::find(std::begin(TROUBLE), std::end(TROUBLE), code & 0xff) != std::end(TROUBLE);
}

}  // namespace

void Database::open(const std::string& file) {
  constexpr int PATIENCE = 2000;                             // milliseconds: the server before may still be ending
  file_ = file;
  if (sqlite3_open(file.c_str(), &inside_) != SQLITE_OK) return give_up("open");
  sqlite3_busy_timeout(inside_, PATIENCE);
  for (const char* sql : {"PRAGMA locking_mode = EXCLUSIVE",  // two servers would undo each other's work: each remembers records
                          "PRAGMA journal_mode = WAL",
                          "PRAGMA synchronous = FULL",        // an answer that has left is never forgotten
                          "BEGIN IMMEDIATE", "COMMIT"})       // it can be written to
    if (problem_.empty()) ask(sql);
  sqlite3_busy_timeout(inside_, 0);                          // from now on it is nobody else's
  if (!problem_.empty()) return;
  // When the check itself could not be carried out, `found` is empty and the problem already noted
  // stands.
  const std::string found = ask("PRAGMA quick_check(1)")[0]["quick_check"].text();
  if (found == "ok" || !problem_.empty()) return;
  problem_ = "it is damaged: " + found;
  damaged_ = true;
}

void Database::close() { sqlite3_close(std::exchange(inside_, nullptr)); }

void Database::copy() {
  must(file_ != ":memory:", "only a server with a file can be started again");
  // Two names take turns: "game.db" is copied to "game.db'", and that one back to "game.db".
  copy_ = text::ends(file_, "'") ? file_.substr(0, file_.size() - 1) : file_ + "'";
  for (const char* part : {"", "-wal"}) {
    // A -wal left from an earlier copy would otherwise be read together with the new file.
    files::remove(copy_ + part);
    if (auto bytes = files::read(file_ + part)) must(files::jot(copy_ + part, *bytes) == 0, "a database can be copied");
  }
}

void Database::go_on_from_copy() {
  if (copy_.empty()) copy();
  const std::string old = file_, from = std::exchange(copy_, "");
  close();
  for (const char* part : {"", "-wal", "-shm"}) files::remove(old + part);
  // Otherwise the commands in open() would be counted too.
  commands_left_ = 0;
  open(from);
}

Database::Rows Database::ask_with(const char* sql, const std::vector<Value>& values) {
  if (failed_) return {};
  sqlite3_stmt* statement = nullptr;
  Rows rows;
  int state = sqlite3_prepare_v2(inside_, sql, -1, &statement, nullptr);
  for (size_t i = 0; i < values.size() && state == SQLITE_OK; i++) bind(statement, int(i) + 1, values[i]);
  // SQLITE_OK comes from preparing and lets the first step run; a failed prepare skips the loop,
  // and finalizing null does nothing.
  while (state == SQLITE_OK || state == SQLITE_ROW) {
    state = sqlite3_step(statement);
    if (state != SQLITE_ROW) break;
    Value row = Value::dict();
    for (int i = 0; i < sqlite3_column_count(statement); i++) row.set(sqlite3_column_name(statement, i), column(statement, i));
    rows.push_back(row);
  }
  if (state != SQLITE_DONE) give_up(sql);
  sqlite3_finalize(statement);
  if (commands_left_ > 0 && --commands_left_ == 0) copy();
  return state == SQLITE_DONE ? rows : Rows();
}

void Database::give_up(const char* sql) {
  const int code = sqlite3_errcode(inside_);
  problem_ = code == SQLITE_BUSY ? "another server uses it" : sqlite3_errmsg(inside_);
  damaged_ = (code & 0xff) == SQLITE_CORRUPT || (code & 0xff) == SQLITE_NOTADB;
  must(is_machines(code), std::string(sql) + ": " + problem_);
  journal::warn("The database could not be used: " + problem_);
  // Outside a step the next command is tried again.
  failed_ = in_step_;
}

// ---- steps ----

void Database::begin() {
  // Set first, so that a BEGIN that fails already marks the step as failed.
  in_step_ = true;
  ask("BEGIN IMMEDIATE");
}

bool Database::commit() {
  ask("COMMIT");
  return !failed_;
}

void Database::undo() {
  // Cleared first, or ask_with() would not carry out the ROLLBACK. After a COMMIT that worked
  // SQLite is back in autocommit and there is nothing to roll back.
  in_step_ = failed_ = false;
  if (!sqlite3_get_autocommit(inside_)) ask("ROLLBACK");
}

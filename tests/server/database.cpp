#include "server/database.h"
#include <sqlite3.h>
#include "base/files.h"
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

}  // namespace

void Database::open(const std::string& file) {
  file_ = file;
  must(sqlite3_open(file.c_str(), &inside_) == SQLITE_OK, "the server's database can be opened");
  ask("PRAGMA journal_mode = WAL");
  ask("PRAGMA synchronous = FULL");  // an answer that has left is never forgotten
}

void Database::close() { sqlite3_close(std::exchange(inside_, nullptr)); }

void Database::copy() {
  must(file_ != ":memory:", "only a server with a file can be started again");
  copy_ = text::ends(file_, "'") ? file_.substr(0, file_.size() - 1) : file_ + "'";
  for (const char* part : {"", "-wal"}) {
    files::remove(copy_ + part);
    if (auto bytes = files::read(file_ + part)) must(files::jot(copy_ + part, *bytes) == 0, "a database can be copied");
  }
}

void Database::go_on_from_copy() {
  if (copy_.empty()) copy();
  const std::string old = file_, from = std::exchange(copy_, "");
  close();
  for (const char* part : {"", "-wal", "-shm"}) files::remove(old + part);
  commands_left_ = 0;
  open(from);
}

std::vector<Value> Database::ask_with(const char* sql, const std::vector<Value>& values) {
  sqlite3_stmt* statement = nullptr;
  if (!must(sqlite3_prepare_v2(inside_, sql, -1, &statement, nullptr) == SQLITE_OK, std::string(sql) + ": " + sqlite3_errmsg(inside_))) return {};
  for (size_t i = 0; i < values.size(); i++) bind(statement, int(i) + 1, values[i]);
  std::vector<Value> rows;
  int state = 0;
  while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
    Value row = Value::dict();
    for (int i = 0; i < sqlite3_column_count(statement); i++) row.set(sqlite3_column_name(statement, i), column(statement, i));
    rows.push_back(row);
  }
  must(state == SQLITE_DONE, std::string(sql) + ": " + sqlite3_errmsg(inside_));
  sqlite3_finalize(statement);
  if (commands_left_ > 0 && --commands_left_ == 0) copy();
  return rows;
}

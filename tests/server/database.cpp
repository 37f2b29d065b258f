#include "server/database.h"
#include <sqlite3.h>
#include "base/must.h"

Database::Database(const std::string& file) {
  must(sqlite3_open(file.c_str(), &inside_) == SQLITE_OK, "the server's database can be opened");
  ask("PRAGMA journal_mode = WAL");
  ask("PRAGMA synchronous = FULL");  // an answer that has left is never forgotten
}

Database::~Database() { sqlite3_close(inside_); }

std::vector<Database::Row> Database::ask_with(const char* sql, const Row& values) {
  sqlite3_stmt* statement = nullptr;
  if (!must(sqlite3_prepare_v2(inside_, sql, -1, &statement, nullptr) == SQLITE_OK, std::string(sql) + ": " + sqlite3_errmsg(inside_))) return {};
  for (int i = 0; i < int(values.size()); i++) {
    const Value& value = values[size_t(i)];
    if (value.kind() == Value::TEXT) sqlite3_bind_text(statement, i + 1, value.text().data(), int(value.text().size()), SQLITE_TRANSIENT);
    else if (value.kind() == Value::REAL) sqlite3_bind_double(statement, i + 1, value.real());
    else if (value.kind() != Value::NONE) sqlite3_bind_int64(statement, i + 1, value.kind() == Value::FLAG ? value.flag() : value.whole());
  }
  std::vector<Row> rows;
  int state = 0;
  while ((state = sqlite3_step(statement)) == SQLITE_ROW) {
    Row& row = rows.emplace_back();
    for (int i = 0; i < sqlite3_column_count(statement); i++) {
      switch (sqlite3_column_type(statement, i)) {
        case SQLITE_INTEGER: row.emplace_back(int64_t(sqlite3_column_int64(statement, i))); break;
        case SQLITE_FLOAT: row.emplace_back(sqlite3_column_double(statement, i)); break;
        case SQLITE_NULL: row.emplace_back(); break;
        default: row.emplace_back(std::string(static_cast<const char*>(sqlite3_column_blob(statement, i)), size_t(sqlite3_column_bytes(statement, i))));
      }
    }
  }
  must(state == SQLITE_DONE, std::string(sql) + ": " + sqlite3_errmsg(inside_));
  sqlite3_finalize(statement);
  return rows;
}

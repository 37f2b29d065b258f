// SQLite in a few words: rows = database.ask("SELECT record FROM players WHERE id = ?", id)
#pragma once
#include <string>
#include <vector>
#include "base/value.h"

struct sqlite3;

class Database {
 public:
  explicit Database(const std::string& file);  // ":memory:" for tests
  ~Database();
  Database(const Database&) = delete;

  using Row = std::vector<Value>;
  template <class... A> std::vector<Row> ask(const char* sql, const A&... values) { return ask_with(sql, {Value(values)...}); }

  // All that is written while one lives is kept together, when keep() is called, or not at all.
  class Step {
   public:
    explicit Step(Database& database) : database_(database) { database_.ask("BEGIN IMMEDIATE"); }
    ~Step() { if (!kept_) database_.ask("ROLLBACK"); }
    void keep() { database_.ask("COMMIT"), kept_ = true; }
    Step(const Step&) = delete;

   private:
    Database& database_;
    bool kept_ = false;
  };

 private:
  std::vector<Row> ask_with(const char* sql, const Row& values);
  sqlite3* inside_ = nullptr;
};

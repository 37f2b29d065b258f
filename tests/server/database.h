// SQLite in a few words:
//   for (const Value& row : database.ask("SELECT name, coins FROM players WHERE id = ?", id)) row["name"].text();
#pragma once
#include <string>
#include <vector>
#include "base/value.h"

struct sqlite3;

class Database {
 public:
  explicit Database(const std::string& file) { open(file); }  // ":memory:" for tests
  ~Database() { close(); }
  Database(const Database&) = delete;

  // Each row is a dictionary of its columns. What stands in `values` never becomes part of the command.
  template <class... A> std::vector<Value> ask(const char* sql, const A&... values) { return ask_with(sql, {Value(values)...}); }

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

  // A server that is killed leaves its files as they are at that moment. They are copied after so many more commands, or
  // when it goes on from the copy.
  void die_after(int commands) { commands_left_ = commands; }
  void go_on_from_copy();

 private:
  std::vector<Value> ask_with(const char* sql, const std::vector<Value>& values);
  void open(const std::string& file);
  void close();
  void copy();

  sqlite3* inside_ = nullptr;
  std::string file_, copy_;
  int commands_left_ = 0;
};

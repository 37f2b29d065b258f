// SQLite in a few words:
//   for (const Value& row : database.ask("SELECT name, coins FROM players WHERE id = ?", id)) row["name"].text();
//
// A disk may be full, or gone. What is asked then has no rows, and the step that it belongs to is never kept: whoever answers
// others says so instead of promising what was not written.
#pragma once
#include <string>
#include <vector>
#include "base/value.h"

struct sqlite3;

class Database {
 public:
  // Those that are not there read as nothing, like everything in a Value.
  struct Rows : std::vector<Value> {
    const Value& operator[](size_t place) const { return place < size() ? std::vector<Value>::operator[](place) : NOTHING; }
    static inline const Value NOTHING;
  };

  explicit Database(const std::string& file) { open(file); }  // ":memory:" for tests
  ~Database() { close(); }
  Database(const Database&) = delete;

  const std::string& problem() const { return problem_; }     // why the file cannot be used at all; empty when it can
  bool damaged() const { return damaged_; }                   // no other disk, and no more room, would help

  // Each row is a dictionary of its columns. What stands in `values` never becomes part of the command.
  template <class... A> Rows ask(const char* sql, const A&... values) { return ask_with(sql, {Value(values)...}); }

  // All that is written while one lives is kept together, when keep() is called, or not at all.
  class Step {
   public:
    explicit Step(Database& database) : database_(database) { database_.begin(); }
    ~Step() { database_.undo(); }
    bool keep() { return database_.commit(); }                // false: nothing was kept
    bool failed() const { return database_.failed_; }         // something could not be read or written
    Step(const Step&) = delete;

   private:
    Database& database_;
  };

  // A server that is killed leaves its files as they are at that moment. They are copied after so many more commands, or
  // when it goes on from the copy.
  void die_after(int commands) { commands_left_ = commands; }
  void go_on_from_copy();

 private:
  Rows ask_with(const char* sql, const std::vector<Value>& values);
  void give_up(const char* sql);
  void begin();
  bool commit();
  void undo();
  void open(const std::string& file);
  void close();
  void copy();

  sqlite3* inside_ = nullptr;
  std::string file_, copy_, problem_;
  int commands_left_ = 0;
  bool damaged_ = false;
  bool in_step_ = false, failed_ = false;  // after a failure nothing more is carried out within the step
};

#include "base/options.h"
#include "base/module_state.h"

namespace options {
namespace { ModuleState<Value> chosen; }
const Value& get(std::string_view name) { return (*chosen)[name]; }
void set(std::string_view name, Value value) { chosen->set(name, std::move(value)); }
}  // namespace options

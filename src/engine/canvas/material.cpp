#include "base/must.h"
#include "engine/canvas/material_inside.h"

uint64_t material_changes = 0;

namespace {

std::unordered_map<std::string, std::shared_ptr<const MaterialRecipe>>& recipes() {
  static std::unordered_map<std::string, std::shared_ptr<const MaterialRecipe>> all;
  return all;
}

// "vec2 rect_size = vec2(100.0)" as a name, a kind and the numbers that hold until they are set.
std::optional<MaterialRecipe::Input> read_input(std::string_view line) {
  using Input = MaterialRecipe::Input;
  static constexpr std::pair<std::string_view, Input::Kind> KINDS[] = {
      {"float", Input::NUMBER}, {"vec2", Input::TWO}, {"vec3", Input::THREE}, {"vec4", Input::FOUR}, {"sampler2D", Input::PICTURE}};
  auto cut_word = [&line] {
    line.remove_prefix(std::min(line.find_first_not_of(" \n"), line.size()));
    std::string_view word = line.substr(0, line.find_first_of(" =\n"));
    line.remove_prefix(word.size());
    return word;
  };
  std::string_view kind = cut_word(), name = cut_word();
  Input input{std::string(name), {}, {}};
  for (auto& [word, value] : KINDS) if (word == kind) input.kind = value;
  if (!input.kind || name.empty()) return std::nullopt;

  size_t equals = line.find('='), bracket = line.find('(');
  if (equals == std::string_view::npos) return input;
  std::string numbers(line.substr(bracket == std::string_view::npos ? equals + 1 : bracket + 1));
  int count = 0;
  const char* at = numbers.c_str();
  for (char* end; count < 4; at = end + 1) {
    float n = std::strtof(at, &end);
    if (end == at) break;
    input.otherwise[size_t(count++)] = n;
    if (*end != ',') break;
  }
  if (count == 1) input.otherwise.fill(input.otherwise[0]);
  return input;
}

std::shared_ptr<const MaterialRecipe> make_recipe(std::string_view name, std::string_view inputs, std::string_view program) {
  auto recipe = std::make_shared<MaterialRecipe>();
  recipe->name = name;
  recipe->program = program;
  recipe->moves = program.find("time") != std::string_view::npos;
  constexpr std::string_view SCREEN = "screen(", HERE = "screen(vec2(0.0))";
  for (size_t at = program.find(SCREEN); at != std::string_view::npos; at = program.find(SCREEN, at + 1)) {
    recipe->reads_screen = true;
    recipe->reads_far |= program.substr(at, HERE.size()) != HERE;
  }
  while (!inputs.empty()) {
    std::string_view line = inputs.substr(0, inputs.find(';'));
    inputs.remove_prefix(std::min(line.size() + 1, inputs.size()));
    if (line.find_first_not_of(" \n") == std::string_view::npos) continue;
    auto input = read_input(line);
    if (!must(input.has_value(), "inputs of a material are float, vec2, vec3, vec4 or sampler2D: " + std::string(line))) continue;
    static constexpr const char* WORDS[] = {"", "float", "vec2", "vec3", "vec4", "sampler2D"};
    recipe->declarations += std::string("uniform ") + WORDS[input->kind] + " " + input->name + ";\n";
    recipe->inputs.push_back(std::move(*input));
  }
  return recipe;
}

}  // namespace

Material Material::of(std::string_view name, std::string_view inputs, std::string_view program) {
  auto& recipe = recipes()[std::string(name)];
  if (!recipe) recipe = make_recipe(name, inputs, program);
  must(recipe->program == program, "two materials have different names: " + std::string(name));
  Material material;
  material.inside_ = std::make_shared<Inside>();
  material.inside_->recipe = recipe;
  for (const auto& input : recipe->inputs) material.inside_->inputs.push_back({input.otherwise, {}});
  return material;
}

const std::string& Material::name() const {
  static const std::string none;
  return inside_ ? inside_->recipe->name : none;
}

Material Material::copy() const {
  Material other;
  if (inside_) other.inside_ = std::make_shared<Inside>(*inside_);
  return other;
}

namespace {

// The place of an input that can hold such a value; none is a mistake that only we can make.
template <class Inside> auto* find_input(const std::shared_ptr<Inside>& inside, std::string_view name, int kind) {
  decltype(inside->inputs.data()) found = nullptr;
  for (size_t i = 0; inside && i < inside->inputs.size(); i++) {
    const auto& input = inside->recipe->inputs[i];
    bool fits = !kind || input.kind == kind || (kind == MaterialRecipe::Input::FOUR && input.kind == MaterialRecipe::Input::THREE);
    if (input.name == name && fits) found = &inside->inputs[i];
  }
  if (!found) must(false, "the material has an input of that name and kind: " + std::string(name));
  return found;
}

template <class Inside> void set_numbers(const std::shared_ptr<Inside>& inside, std::string_view name, int kind, std::array<float, 4> numbers) {
  auto* input = find_input(inside, name, kind);
  if (!input || input->numbers == numbers) return;
  input->numbers = numbers;
  inside->changed = ++material_changes;
}

}  // namespace

Material& Material::set(std::string_view input, double value) {
  set_numbers(inside_, input, MaterialRecipe::Input::NUMBER, {float(value)});
  return *this;
}
Material& Material::set(std::string_view input, Vec2 value) {
  set_numbers(inside_, input, MaterialRecipe::Input::TWO, {value.x, value.y});
  return *this;
}
Material& Material::set(std::string_view input, Color value) {
  set_numbers(inside_, input, MaterialRecipe::Input::FOUR, {value.r, value.g, value.b, value.a});
  return *this;
}
Material& Material::set(std::string_view input, Rect value) {
  set_numbers(inside_, input, MaterialRecipe::Input::FOUR, {value.x, value.y, value.width, value.height});
  return *this;
}
Material& Material::set(std::string_view input, const Picture& value) {
  auto* found = find_input(inside_, input, MaterialRecipe::Input::PICTURE);
  if (!found || found->picture == value) return *this;
  found->picture = value;
  inside_->changed = ++material_changes;
  return *this;
}

namespace materials {

Material grey(double opacity) {
  return Material::of("grey", "float opacity = 1.0", "return vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a * opacity);").set("opacity", opacity);
}

Material rounded(Vec2 size, float radius) {
  return Material::of("rounded", "vec2 size = vec2(100.0); float radius = 18.0", R"(
    float d = beyond_box((uv - 0.5) * size, size, radius);
    float soft = max(max(pixel.x * size.x, pixel.y * size.y), 0.0001);
    return vec4(color.rgb, color.a * clamp(0.5 - d / soft, 0.0, 1.0));)")
      .set("size", size).set("radius", std::min(double(radius), double(std::min(size.x, size.y)) / 2));
}

}  // namespace materials

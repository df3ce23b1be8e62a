#pragma once
// How something is painted: a shader by name, its properties by name, and how the result meets what is
// already there. As an asset:
//   { "shader": "Glow", "blend": "Add", "numbers": {"_Strength": 0.5}, "colors": {"_Color": "#FF8800"} }
//
// Assets are shared and can't change; code that wants to changes a copy of its own:
//   auto mine = std::make_shared<Material>(*renderer->material);
//   mine->SetNumber("_Opacity", 0.5f);
//   renderer->material = mine;
#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Math.h"
#include "engine/content/Content.h"
#include "engine/draw/Texture.h"

namespace engine {

enum class Blend { Normal, Add, Multiply, None };  // None replaces what was there
constexpr auto EnumNames(Blend) { return std::array{"Normal", "Add", "Multiply", "None"}; }

class Material {
 public:
  static constexpr std::string_view Folder = "materials/";
  static std::shared_ptr<const Material> Decode(std::string_view name, std::string_view bytes);

  // Shaders lie in the folder shaders/; a few are built in, see Shaders.cpp. A missing one draws plainly.
  explicit Material(std::string shader = "Sprite", Blend blend = Blend::Normal);
  const std::string& Name() const { return m_name; }
  void SetName(std::string name) { m_name = std::move(name); }
  const std::string& Shader() const { return m_shader; }
  bool IsPlain() const { return m_shader == "Sprite" && blend == Blend::Normal; }  // as what has no material
  Blend blend = Blend::Normal;
  std::string pass;  // only camera passes that ask for this name draw it; empty: drawn as usual

  void SetNumber(std::string_view property, float value);
  void SetColor(std::string_view property, Color value);
  void SetVector(std::string_view property, float x, float y, float z = 0, float w = 0);
  void SetTexture(std::string_view property, Asset<Texture> texture);
  Asset<Texture> GetTexture(std::string_view property) const;
  bool HasProperty(std::string_view property) const;

  // For every shader that knows a property of this name, unless its material has its own.
  static void SetGlobalTexture(std::string_view property, Asset<Texture> texture);
  static Asset<Texture> GetGlobalTexture(std::string_view property);

  static uint64_t Changes() { return s_changes; }  // another number after any material was changed

  using Value = std::array<float, 4>;
  const Value* Find(std::string_view property) const;  // null when it was never set

 private:
  static inline uint64_t s_changes = 0;
  std::string m_name, m_shader;
  std::map<std::string, Value, std::less<>> m_values;
  std::map<std::string, Asset<Texture>, std::less<>> m_textures;
};

}  // namespace engine

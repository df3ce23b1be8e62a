/*
 * Reads materials from JSON and keeps their properties by name. Numbers, colours and vectors share
 * one map of four floats each, while textures have a map of their own, and global textures lie in
 * one map for the whole program. The property setters, global or not, raise one shared counter,
 * which Changes() reports.
 */
#include "engine/draw/Material.h"

#include "engine/base/JsonFields.h"
#include "engine/content/Template.h"

namespace engine {
namespace {

// As it lies in a file.
struct MaterialData {
  std::string shader = "Sprite", pass;
  Blend blend = Blend::Normal;
  std::map<std::string, float> numbers;
  std::map<std::string, Color> colors;
  std::map<std::string, Asset<Texture>> textures;
  FIELDS(shader, pass, blend, numbers, colors, textures)
};

// Made with new and not deleted, so no texture in it is destroyed while the program shuts down.
std::map<std::string, Asset<Texture>, std::less<>>& GlobalTextures() {
  static auto& textures = *new std::map<std::string, Asset<Texture>, std::less<>>;
  return textures;
}

}  // namespace

std::shared_ptr<const Material> Material::Decode(std::string_view name, std::string_view bytes) {
  MaterialData data;
  FromJson(Json::Parse(bytes, name), data);
  auto material = std::make_shared<Material>(data.shader, data.blend);
  material->m_name = name;
  material->pass = data.pass;
  for (const auto& [property, value] : data.numbers) material->SetNumber(property, value);
  for (const auto& [property, value] : data.colors) material->SetColor(property, value);
  // The two maps differ in their comparator and so in type, which is why the entries are inserted
  // rather than the map assigned.
  material->m_textures.insert(data.textures.begin(), data.textures.end());
  return material;
}

Material::Material(std::string shader, Blend blend) : blend(blend), m_shader(std::move(shader)) {}

// 0.5 is stored as {0.5, 0, 0, 0}. A number and a colour of one name replace each other; in Decode
// the colour wins, as it is set later.
void Material::SetNumber(std::string_view property, float value) { SetVector(property, value, 0); }

void Material::SetColor(std::string_view property, Color value) {
  SetVector(property, value.r, value.g, value.b, value.a);
}

void Material::SetVector(std::string_view property, float x, float y, float z, float w) {
  ++s_changes;
  m_values.insert_or_assign(std::string(property), Value{x, y, z, w});
}

void Material::SetTexture(std::string_view property, Asset<Texture> texture) {
  ++s_changes;
  m_textures.insert_or_assign(std::string(property), std::move(texture));
}

// The pointer leads into the map: it stays good when other properties are added, and setting this
// one again changes what it shows.
const Material::Value* Material::Find(std::string_view property) const {
  auto at = m_values.find(property);
  return at == m_values.end() ? nullptr : &at->second;
}

Asset<Texture> Material::GetTexture(std::string_view property) const {
  auto at = m_textures.find(property);
  return at == m_textures.end() ? nullptr : at->second;
}

bool Material::HasProperty(std::string_view property) const { return Find(property) || GetTexture(property); }

void Material::SetGlobalTexture(std::string_view property, Asset<Texture> texture) {
  ++s_changes;
  GlobalTextures().insert_or_assign(std::string(property), std::move(texture));
}

Asset<Texture> Material::GetGlobalTexture(std::string_view property) {
  auto at = GlobalTextures().find(property);
  return at == GlobalTextures().end() ? nullptr : at->second;
}

}  // namespace engine

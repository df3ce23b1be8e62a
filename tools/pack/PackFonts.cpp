#include "engine/base/JsonFields.h"
#include "engine/files/Files.h"
#include "pack/Roads.h"

namespace pack {

// fonts.json: { "Baloo2-ExtraBold": "a file below node_modules" }
void PackFonts(Packing& packing) {
  constexpr const char* kFile = "fonts.json";
  if (!packing.Has(kFile)) return;
  auto json = packing.ReadJson(kFile);
  if (!json) return;
  for (const auto& [name, value] : json->Members()) {
    packing.mistakes.Catch(packing.Shown(kFile), [&, &name = name, &value = value] {
      auto bytes = engine::Files::Read((packing.Modules() / value.AsString()).string());
      if (!bytes) engine::FailField(value, "there is no file \"" + value.AsString() + "\" in node_modules");
      packing.Add("fonts/" + name, std::move(*bytes), kFile);
    });
  }
}

}  // namespace pack

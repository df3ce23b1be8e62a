/*
 * Packs the fonts that fonts.json names, along with a list that tells the game about them. Each
 * font is read from node_modules or from the content folder, and its letters are taken from the
 * font file itself. Entries join the list in the order of the file, and the list is packed after
 * the last of them.
 */
#include <hb.h>

#include "engine/base/JsonFields.h"
#include "engine/base/Letters.h"
#include "engine/files/Files.h"
#include "engine/text/FontList.h"
#include "pack/Roads.h"

namespace pack {
namespace {

struct FontSource {
  std::string file;              // below node_modules; none: it lies in content/fonts
  std::string language, beside;  // as in ListedFont
  std::string letters, cut;      // for tools/letters
  FIELDS(file, language, beside, letters, cut)
};

// The first and the last of each stretch.
std::string LettersOf(const std::string& font) {
  // The blob only points to the bytes of the font, which must therefore outlive it and the face.
  hb_blob_t* blob =
      hb_blob_create(font.data(), unsigned(font.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
  hb_face_t* face = hb_face_create(blob, 0);
  hb_set_t* all = hb_set_create();
  hb_face_collect_unicodes(face, all);
  std::string letters;
  // The invalid value asks for the first stretch, and each call goes on after the last letter
  // found. A font with only digits and small Latin letters gives "09az"; a letter that stands
  // alone is written twice.
  for (hb_codepoint_t first = HB_SET_VALUE_INVALID, last = first; hb_set_next_range(all, &first, &last);) {
    engine::AddLetter(first, letters);
    engine::AddLetter(last, letters);
  }
  hb_set_destroy(all);
  hb_face_destroy(face);
  hb_blob_destroy(blob);
  return letters;
}

}  // namespace

// fonts.json: { "Baloo2-ExtraBold": { "file": "below node_modules" }, ... }. The order counts.
void PackFonts(Packing& packing) {
  constexpr const char* kFile = "fonts.json";
  if (!packing.Has(kFile)) return;
  auto json = packing.ReadJson(kFile);
  if (!json) return;
  engine::Json::Array list;
  for (const auto& [name, value] : json->Members()) {
    // Caught for each font, so the mistake is noted against the file and the entry is left out of
    // the list.
    packing.mistakes.Catch(packing.Shown(kFile), [&, &name = name, &value = value] {
      FontSource source;
      engine::FromJson(value, source);
      std::string bytes;
      if (source.file.empty()) {
        bytes = packing.Read("fonts/" + name + ".ttf");
      } else if (auto found = engine::Files::Read((packing.Modules() / source.file).string())) {
        bytes = std::move(*found);
      } else {
        engine::FailField(value, "there is no file \"" + source.file + "\" in node_modules");
      }
      engine::ListedFont listed;
      listed.name = name;
      listed.language = source.language;
      listed.beside = source.beside;
      // Must come before the bytes are moved into the package below.
      listed.letters = LettersOf(bytes);
      list.push_back(engine::ToJson(listed));
      packing.Add("fonts/" + name, std::move(bytes), kFile);
    });
  }
  packing.Add(std::string(engine::ListedFont::File), engine::Json(std::move(list)).Dump(), kFile);
  // Licences stay with the sources; each font names its own inside.
  for (const std::string& file : packing.FilesIn("fonts"))
    if (file.ends_with(".txt")) packing.Read(file);
}

}  // namespace pack

/*
 * Opens a font for two libraries that read the same bytes: FreeType finds glyphs and gives their
 * outlines, HarfBuzz shapes texts and measures boxes. Decode and OfPhone both lead to Open, which
 * ties the two together in a Face. Measures leave here as shares of the font size, except in
 * Outline, which gives pixels. For letters that a font lacks, Fallback asks the listed fonts and
 * then OfPhone. Default, OfPhone and Shape keep state between calls without a lock, so they belong
 * on one thread.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ot.h>
#include <hb.h>

#include <cmath>
#include <map>
#include <stdexcept>

#include "engine/base/Guard.h"
#include "engine/content/Content.h"
#include "engine/text/FontList.h"
#include "engine/text/Language.h"

namespace engine {
namespace {

// Started at first use and then kept. If the start throws, the static stays unset and the next
// call tries again.
FT_Library Library() {
  static FT_Library library = [] {
    FT_Library opened = nullptr;
    if (FT_Init_FreeType(&opened) != 0) throw std::runtime_error("the letters' library can't be started");
    return opened;
  }();
  return library;
}

// Collects an outline, cutting curves so finely that they stay round at any size the game draws.
struct Cutter {
  std::vector<Font::Line> lines;
  float scale;
  // Where the last line ended; the next line or curve starts here.
  Vec2 at;

  Vec2 Point(const FT_Vector* v) const { return {float(v->x) * scale, float(v->y) * scale}; }
  void LineTo(Vec2 to) {
    if (!(to == at)) lines.push_back({at, to});
    at = to;
  }
  // Takes more steps the more a curve bends: 0 gives one straight line, 3 gives 5 steps, and 16 is
  // the limit. The last step is at exactly 1, so the curve ends where the next part begins.
  template <class Curve>
  void CurveTo(float bend, Curve curve) {
    // Off by 0.02 pixels at most.
    const int steps = std::clamp(int(std::ceil(std::sqrt(bend / 0.16f))), 1, 16);
    for (int i = 1; i <= steps; ++i) LineTo(curve(float(i) / float(steps)));
  }
};

// Starts a new contour without drawing. FreeType closes contours with a line of its own, and goes
// on as long as these four functions return 0.
int MoveTo(const FT_Vector* to, void* user) {
  auto& cutter = *static_cast<Cutter*>(user);
  cutter.at = cutter.Point(to);
  return 0;
}

int LineTo(const FT_Vector* to, void* user) {
  auto& cutter = *static_cast<Cutter*>(user);
  cutter.LineTo(cutter.Point(to));
  return 0;
}

int ConicTo(const FT_Vector* control, const FT_Vector* to, void* user) {
  auto& cutter = *static_cast<Cutter*>(user);
  const Vec2 a = cutter.at, b = cutter.Point(control), c = cutter.Point(to);
  // The bend is 0 when the control point lies midway between the ends, as the curve is then an
  // evenly drawn straight line.
  cutter.CurveTo((a - 2 * b + c).Length(),
                 [=](float t) { return (1 - t) * (1 - t) * a + 2 * t * (1 - t) * b + t * t * c; });
  return 0;
}

int CubicTo(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* user) {
  auto& cutter = *static_cast<Cutter*>(user);
  const Vec2 a = cutter.at, b = cutter.Point(first), c = cutter.Point(second), d = cutter.Point(to);
  // The second derivative is 2 times such a difference for a conic curve, but up to 6 times for a
  // cubic one. The factor 3 makes both fit the same measure.
  cutter.CurveTo(3 * std::max((a - 2 * b + c).Length(), (b - 2 * c + d).Length()), [=](float t) {
    const float s = 1 - t;
    return s * s * s * a + 3 * s * s * t * b + 3 * s * t * t * c + t * t * t * d;
  });
  return 0;
}

}  // namespace

struct Font::Face {
  explicit Face(hb_blob_t* file) : file(file) {}
  hb_blob_t* file;  // its own
  FT_Face ft = nullptr;
  hb_font_t* shaper = nullptr;
  float unit = 1;  // of the font's own grid, as a share of the font size

  ~Face() {
    // The blob goes last, as both libraries read from its memory until they are done. The checks
    // matter when Open throws halfway and leaves a face only partly filled.
    if (shaper) hb_font_destroy(shaper);
    if (ft) FT_Done_Face(ft);
    hb_blob_destroy(file);
  }
};

std::shared_ptr<const Font> Font::Decode(std::string_view name, std::string_view bytes) {
  // The bytes are not copied, and nothing is called to free them: they must stay where they are
  // for as long as the font lives.
  hb_blob_t* file =
      hb_blob_create(bytes.data(), unsigned(bytes.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
  return Open(name, std::make_unique<Face>(file), 0);
}

std::shared_ptr<const Font> Font::Open(std::string_view name, std::unique_ptr<Face> opened, int index) {
  std::shared_ptr<Font> font(new Font);
  static uint32_t lastId = 0;
  font->m_name = name;
  // Counts from 1, so each opened font has a number of its own, even when the same file is opened
  // again.
  font->m_id = ++lastId;
  font->m_face = std::move(opened);
  Face& face = *font->m_face;
  unsigned size = 0;
  const auto* data = reinterpret_cast<const FT_Byte*>(hb_blob_get_data(face.file, &size));
  // On a throw, font is dropped and takes the half-opened face and its blob with it.
  if (FT_New_Memory_Face(Library(), data, FT_Long(size), index, &face.ft) != 0 || !FT_IS_SCALABLE(face.ft) ||
      face.ft->units_per_EM == 0) {
    throw std::runtime_error("this is no font with outlines");
  }
  // With 1000 units to the font size, a width of 500 becomes 0.5.
  face.unit = 1 / float(face.ft->units_per_EM);

  // The same file and index as for FreeType, so that the glyph numbers from shaping fit the
  // outlines.
  hb_face_t* shapes = hb_face_create(face.file, unsigned(index));
  face.shaper = hb_font_create(shapes);
  // The shaper holds a reference of its own, so this one can go.
  hb_face_destroy(shapes);
  hb_ot_font_set_funcs(face.shaper);

  // The height of capitals is in this table only from version 2 on. Without it m_capHeight keeps
  // the value it began with.
  const auto* os2 = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(face.ft, FT_SFNT_OS2));
  if (os2 && os2->version >= 2 && os2->sCapHeight > 0) font->m_capHeight = float(os2->sCapHeight) * face.unit;
  return font;
}

std::shared_ptr<const Font> Font::Default() {
  // Kept, as texts are measured all the time, for as long as content has the same file.
  static auto& kept = *new Asset<Font>;
  static const char* file = nullptr;
  // Only the address of the bytes is compared: when it has changed, the content was replaced and
  // the kept font must be loaded again.
  auto find = [](const std::string& name) {
    const auto bytes = Content::Find(std::string(Folder) + name);
    return bytes ? bytes->data() : nullptr;
  };
  if (kept && find(kept->Name()) == file) return kept;
  std::vector<std::string> names = Content::Names(Folder);
  // The first listed font goes before whatever the folder holds. With neither, the result is null,
  // and the next call looks again.
  if (!ListedFont::All().empty()) names = {ListedFont::All().front().name};
  kept = names.empty() ? nullptr : Load<Font>(names[0]);
  file = kept ? find(kept->Name()) : nullptr;
  return kept;
}

Font::~Font() = default;

// Glyph 0 is the one for missing letters.
bool Font::Has(char32_t letter) const { return FT_Get_Char_Index(m_face->ft, letter) != 0; }

std::shared_ptr<const Font> Font::Fallback(std::span<const char32_t> letters) const {
  const std::vector<const ListedFont*> others = ListedFont::ForGapsOf(m_name);
  // First a font that has all the letters, so that they look alike, then one that has at least the
  // first. There must be at least one letter.
  for (const auto wanted : {letters, letters.first(1)}) {
    for (const ListedFont* each : others) {
      if (!each->HasAll(wanted)) continue;
      // It may not have been fetched, or be an older one.
      if (Asset<Font> other = Load<Font>(each->name); other && other->Has(wanted[0])) return other;
    }
  }
  return OfPhone(letters[0]);
}

std::shared_ptr<const Font> Font::OfPhone(char32_t letter) {
  static auto& byLetter = *new std::map<char32_t, Asset<Font>>;
  static auto& byFile = *new std::map<std::pair<std::string, int>, Asset<Font>>;
  // The empty entry is made before anything is asked, so a letter that isn't found is remembered
  // too and the phone is not asked again.
  const auto [at, isNew] = byLetter.try_emplace(letter);
  if (!isNew || !AskPhone) return at->second;
  const std::optional<PhonesFont> found = AskPhone(letter);
  if (!found) return nullptr;
  // Letters found in the same file share one font. If opening fails, the empty entry stays and the
  // file isn't tried again.
  const auto [font, isFirst] = byFile.try_emplace({found->file, found->index});
  if (isFirst) {
    // The system maps it into memory: only what is used of it is read.
    Guarded(found->file, [&, &font = font->second] {
      hb_blob_t* file = hb_blob_create_from_file(found->file.c_str());
      font = Open(found->file, std::make_unique<Face>(file), found->index);
    });
  }
  // The phone's answer is checked against the font itself before it is kept for this letter.
  if (font->second && font->second->Has(letter)) at->second = font->second;
  return at->second;
}

std::vector<PlacedGlyph> Font::Shape(std::span<const char32_t> letters, bool rightToLeft) const {
  static hb_buffer_t* buffer = hb_buffer_create();
  // Every letter keeps a shape of its own, so that texts can appear letter by letter.
  static const hb_feature_t apart[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
                                       {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END}};
  hb_buffer_clear_contents(buffer);
  // Each letter's cluster becomes its index in letters, by which a glyph is later traced back to
  // its letter.
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(letters.data()), int(letters.size()), 0,
                      int(letters.size()));
  hb_buffer_set_direction(buffer, rightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
  if (const std::string& tag = CurrentLanguage.tag;
      !tag.empty()) {  // countries write the same sign differently
    hb_buffer_set_language(buffer, hb_language_from_string(tag.data(), int(tag.size())));
  }
  // Fills in only what is still unset, such as the script; the direction and language from above
  // stay.
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(m_face->shaper, buffer, apart, 2);
  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  std::vector<PlacedGlyph> glyphs(count);
  for (unsigned i = 0; i < count; ++i) {
    const float unit = m_face->unit;
    // After shaping, codepoint holds the number of a glyph, not a letter. Glyphs come in the order
    // they are drawn, from left to right, so in right-to-left text the clusters count down.
    glyphs[i] = {infos[i].codepoint, int(infos[i].cluster), float(places[i].x_advance) * unit,
                 Vec2{float(places[i].x_offset), float(places[i].y_offset)} * unit};
  }
  return glyphs;
}

std::vector<Font::Line> Font::Outline(uint32_t glyph, float pixels) const {
  // Unscaled, the points come in the font's own grid, and the cutter's scale turns them into
  // pixels: 700 of 1000 units at 40 pixels gives 28. A glyph that can't be loaded or has no
  // outline gives no lines.
  if (FT_Load_Glyph(m_face->ft, glyph, FT_LOAD_NO_SCALE) != 0) return {};
  if (m_face->ft->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
  Cutter cutter{{}, pixels * m_face->unit, {}};
  const FT_Outline_Funcs calls{MoveTo, LineTo, ConicTo, CubicTo, 0, 0};
  FT_Outline_Decompose(&m_face->ft->glyph->outline, &calls, &cutter);
  // Moved by hand, as a member of a local would otherwise be copied.
  return std::move(cutter.lines);
}

// HarfBuzz measures from the top edge with a negative height, while the Rect starts at the bottom.
// With a top of 700 and a height of -720 in 1000 units, it starts at -0.02 and is 0.72 high.
// Without extents the box stays empty.
Rect Font::Box(uint32_t glyph) const {
  hb_glyph_extents_t box{};
  hb_font_get_glyph_extents(m_face->shaper, glyph, &box);
  const float unit = m_face->unit;
  return {float(box.x_bearing) * unit, float(box.y_bearing + box.height) * unit, float(box.width) * unit,
          float(-box.height) * unit};
}

}  // namespace engine

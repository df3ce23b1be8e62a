/*
 * Gives each drawing a version that also covers what it borrows, and keeps its list of sprites
 * under that version. The constructor fills m_files and nothing is added later, so threads may
 * look files up there. ListSprites works out all versions on one thread, then reads in parallel
 * the files with no kept list. PutTexts later reads again those files whose listed sprites still
 * lack their text.
 */
#include "paint/DrawingFolder.h"

#include <exception>
#include <filesystem>
#include <set>

#include "engine/base/InParallel.h"
#include "engine/base/JsonFields.h"
#include "paint/Fingerprint.h"

namespace pack {

DrawingFolder::DrawingFolder(Packing& packing, Icons& icons) : m_packing(packing), m_icons(icons) {
  std::vector<File*> files;
  for (const std::string& path : packing.FilesIn("drawings")) {
    File& file = m_files[path];
    file.text = packing.Read(path);
    // A std::map never moves its entries, so these pointers stay good while more files are added.
    files.push_back(&file);
  }
  engine::InParallel(files.size(), [&](size_t i) {
    files[i]->borrowed = FindBorrowed(files[i]->text);
    files[i]->version = Fingerprint(files[i]->text);
  });
}

// Call it from one thread at a time, as it changes the File. A name without a file counts as 0, so
// the borrower's version changes once that drawing appears. In a ring, the file that is met again
// answers with the fingerprint of its own text alone.
uint64_t DrawingFolder::VersionOf(const std::string& path) {
  const auto at = m_files.find(path);
  if (at == m_files.end()) return 0;
  File& file = at->second;
  if (file.isVersionWhole) return file.version;
  file.isVersionWhole = true;  // first, as a faulty one may borrow from itself
  std::string all = std::to_string(file.version);
  for (const std::string& name : file.borrowed.drawings) all += " " + std::to_string(VersionOf(PathOf(name)));
  for (const std::string& icon : file.borrowed.icons) all += " " + std::to_string(m_icons.VersionInText(icon));
  return file.version = Fingerprint(all);
}

std::vector<NamedDrawing> DrawingFolder::Read(const std::string& path) const {
  const auto findDrawing = [&](const std::string& name) {
    const auto at = m_files.find(PathOf(name));
    if (at == m_files.end()) throw std::runtime_error("there is no drawing " + name);
    return at->second.text;
  };
  return ReadDrawings(m_files.at(path).text, std::filesystem::path(path).stem().string(), m_icons, findDrawing);
}

void DrawingFolder::ListSprites(SpriteList& list) {
  struct Listed {
    std::string path, description;
    std::vector<NamedDrawing> drawings;
    std::exception_ptr mistake;
  };
  std::vector<Listed> all;
  for (const auto& [path, file] : m_files)
    all.push_back({path, "what " + path + " holds: " + std::to_string(VersionOf(path))});
  // Each thread writes to its own entry only. Mistakes wait there for the loop below, which goes
  // by path, so neither they nor the sprites depend on which thread ends first.
  engine::InParallel(all.size(), [&](size_t i) {
    Listed& listed = all[i];
    if (const auto kept = m_packing.FindMade(listed.description)) {
      engine::FromJson(engine::Json::Parse(kept->at(0).second), listed.drawings);
      return;
    }
    try {
      listed.drawings = Read(listed.path);
      // Reached only when Read didn't throw: the list of a faulty file isn't kept, and its mistake
      // turns up again in the next run.
      m_packing.KeepMade(listed.description, {{"sprites", engine::ToJson(listed.drawings).Dump()}});
    } catch (const std::exception&) {
      listed.mistake = std::current_exception();
    }
  });
  for (Listed& listed : all) {
    const std::string file = m_packing.Shown(listed.path);
    m_packing.mistakes.Catch(file, [&] {
      if (listed.mistake) std::rethrow_exception(listed.mistake);
      list.AddDrawings(std::move(listed.drawings), file);
    });
  }
}

void DrawingFolder::PutTexts(std::vector<AtlasEntry>& atlases) {
  std::map<std::string, std::vector<Drawing*>> wanted;  // by the file they are drawn in
  for (AtlasEntry& atlas : atlases) {
    for (SpriteEntry& sprite : atlas.sprites) {
      if (sprite.drawing.svg.version && !sprite.drawing.svg.text) wanted[sprite.file].push_back(&sprite.drawing);
    }
  }
  std::vector<std::string> paths;
  for (const auto& [path, file] : m_files) {
    if (wanted.contains(m_packing.Shown(path))) paths.push_back(path);
  }
  engine::InParallel(paths.size(), [&](size_t i) {
    const std::vector<NamedDrawing> drawings = Read(paths[i]);
    for (Drawing* drawing : wanted.at(m_packing.Shown(paths[i]))) {
      for (const NamedDrawing& drawn : drawings) {
        // The id finds the sprite within its file; a file without groups has one drawing, whose id
        // is empty on both sides.
        if (drawn.drawing.svg.id == drawing->svg.id) drawing->svg.text = drawn.drawing.svg.text;
      }
    }
  });
}

}  // namespace pack

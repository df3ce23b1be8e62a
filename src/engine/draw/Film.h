#pragma once
// Moving pictures: an animated WebP in films/, read picture by picture as it is shown. `--film 40` of the game and
// img2webp make one. It is shown by a VideoPlayer.
#include <memory>
#include <optional>
#include <string_view>

#include "engine/content/Content.h"
#include "engine/draw/Picture.h"

namespace engine {

class Film {
 public:
  static constexpr std::string_view Folder = "films/";
  static std::shared_ptr<const Film> Decode(std::string_view name, std::string_view bytes);

  int Width() const { return m_width; }
  int Height() const { return m_height; }
  double Seconds() const { return m_seconds; }

  struct Frame {
    Picture picture;
    double begin = 0, end = 0;  // seconds between which it is seen
  };
  // Goes through the film once. May be used on the pool, by one at a time.
  class Reader {
   public:
    explicit Reader(Asset<Film> film);
    ~Reader();
    std::optional<Frame> Next();  // nothing after the last

   private:
    struct Decoder;
    std::unique_ptr<Decoder> m_decoder;
  };

 private:
  int m_width = 0, m_height = 0;
  double m_seconds = 0;
  std::string_view m_bytes;  // in the package
};

}  // namespace engine

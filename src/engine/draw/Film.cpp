/*
 * Reads animated WebP pictures with libwebp. Decode only walks over the frames to learn the size
 * and the length, and a Reader then unpacks the pictures one by one, in order, each with the times
 * at which it begins and ends.
 */
#include "engine/draw/Film.h"

#include <webp/demux.h>

#include <cstring>
#include <stdexcept>
#include <string>

namespace engine {
namespace {

constexpr double kMillisecond = 0.001;

WebPData DataOf(std::string_view bytes) {
  return {reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()};
}

}  // namespace

std::shared_ptr<const Film> Film::Decode(std::string_view name, std::string_view bytes) {
  const WebPData data = DataOf(bytes);
  const std::unique_ptr<WebPDemuxer, void (*)(WebPDemuxer*)> demuxer(WebPDemux(&data), &WebPDemuxDelete);
  WebPIterator frame;
  if (!demuxer || !WebPDemuxGetFrame(demuxer.get(), 1, &frame))
    throw std::runtime_error(std::string(name) + " is no film");
  auto film = std::make_shared<Film>();
  film->m_bytes = bytes;
  film->m_width = int(WebPDemuxGetI(demuxer.get(), WEBP_FF_CANVAS_WIDTH));
  film->m_height = int(WebPDemuxGetI(demuxer.get(), WEBP_FF_CANVAS_HEIGHT));
  int milliseconds = 0;
  do {
    milliseconds += frame.duration;
  } while (WebPDemuxNextFrame(&frame));
  film->m_seconds = milliseconds * kMillisecond;
  WebPDemuxReleaseIterator(&frame);
  return film;
}

struct Film::Reader::Decoder {
  Asset<Film> film;  // keeps its bytes
  WebPAnimDecoder* decoder = nullptr;
  double end = 0;  // of the picture that was read last
  // Runs before the members go, so the film's bytes are still there while the decoder is deleted.
  ~Decoder() { WebPAnimDecoderDelete(decoder); }
};

Film::Reader::Reader(Asset<Film> film) : m_decoder(std::make_unique<Decoder>()) {
  WebPAnimDecoderOptions options;
  WebPAnimDecoderOptionsInit(&options);
  options.color_mode = MODE_RGBA;
  const WebPData data = DataOf(film->m_bytes);
  // Null when the bytes can't be decoded; Next then returns nothing.
  m_decoder->decoder = WebPAnimDecoderNew(&data, &options);
  m_decoder->film = std::move(film);
}
Film::Reader::~Reader() = default;

std::optional<Film::Frame> Film::Reader::Next() {
  uint8_t* pixels = nullptr;
  int end = 0;  // milliseconds
  if (!m_decoder->decoder || !WebPAnimDecoderHasMoreFrames(m_decoder->decoder) ||
      !WebPAnimDecoderGetNext(m_decoder->decoder, &pixels, &end))
    return {};
  // The decoder tells only the end, counted from the start of the film: pictures of 40 and 60
  // milliseconds end at 40 and 100, so the second lasts from 0.04 to 0.1 seconds.
  Frame frame{.picture = Picture(m_decoder->film->Width(), m_decoder->film->Height()),
              .begin = m_decoder->end,
              .end = end * kMillisecond};
  m_decoder->end = frame.end;
  std::vector<Picture::Pixel>& to = frame.picture.Pixels();
  // Copied, as the pixels belong to the decoder and last only until its next picture.
  std::memcpy(to.data(), pixels, to.size() * sizeof to[0]);
  return frame;
}

}  // namespace engine

#include "paint/Music.h"

#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <stdexcept>

namespace pack {
namespace {

constexpr float kShortest = 6;    // seconds: longer sounds take long to unpack
constexpr float kQuality = 0.5f;  // from -0.1 to 1

void Append(std::string& out, const ogg_page& page) {
  out.append(reinterpret_cast<const char*>(page.header), size_t(page.header_len));
  out.append(reinterpret_cast<const char*>(page.body), size_t(page.body_len));
}

}  // namespace

bool IsMusic(const engine::Sound& sound) { return sound.Length() >= kShortest; }

std::string EncodeMusic(const engine::Sound& sound) {
  vorbis_info info;
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, 1, sound.Rate(), kQuality))
    throw std::runtime_error("music can't be encoded");
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  ogg_stream_state stream;
  ogg_stream_init(&stream, 1);  // the same sound gives the same bytes

  std::string out;
  ogg_page page;
  ogg_packet heads[3];
  vorbis_analysis_headerout(&state, &comment, &heads[0], &heads[1], &heads[2]);
  for (ogg_packet& head : heads) ogg_stream_packetin(&stream, &head);
  while (ogg_stream_flush(&stream, &page)) Append(out, page);

  const auto takeBlocks = [&] {
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      ogg_packet packet;
      while (vorbis_bitrate_flushpacket(&state, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page)) Append(out, page);
      }
    }
  };
  const auto& samples = sound.Samples();
  constexpr size_t kAtOnce = 4096;
  for (size_t from = 0; from < samples.size(); from += kAtOnce) {
    const size_t count = std::min(kAtOnce, samples.size() - from);
    float* to = vorbis_analysis_buffer(&state, int(count))[0];
    std::transform(&samples[from], &samples[from] + count, to, [](int16_t s) { return float(s) / 32768; });
    vorbis_analysis_wrote(&state, int(count));
    takeBlocks();
  }
  vorbis_analysis_wrote(&state, 0);  // the end
  takeBlocks();
  while (ogg_stream_flush(&stream, &page)) Append(out, page);

  ogg_stream_clear(&stream);
  vorbis_comment_clear(&comment);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_info_clear(&info);
  return out;
}

}  // namespace pack

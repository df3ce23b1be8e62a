/*
 * Turns messages into bytes for the server, and the server's bytes back into messages. Append
 * collects what arrives, in pieces of whatever size, and Next takes one whole message at a time
 * from it, once the server's greeting has been checked. The greeting and both serial numbers
 * belong to one connection, so a new connection needs a new object.
 */
#include "net/socket/M3Frames.h"

#include <stdexcept>
#include <utility>

#include "core/utils/Random.h"
#include "engine/base/Format.h"
#include "net/socket/MemoryBuffer.h"

namespace net {
namespace {

// A frame: what it is, its number, two bytes of length; the payload; two bytes that nobody reads.
constexpr size_t kHead = 4, kTail = 2;

// The cast keeps bytes from 0x80 up from turning negative where char is signed, which would spoil
// the shifts and ors built on them.
uint32_t Byte(std::string_view bytes, size_t at) { return uint8_t(bytes[at]); }

}  // namespace

// ---------------------------------------------------------------- to the server

std::string M3Frames::Hello() const {
  // Low byte first. With random 0x1234 and a magic number of 0x00FF the proof is 0x12CB, and 34 12
  // CB 12 goes out; TakeHello gets 0x00FF back by xoring the two halves.
  const int random = core::Utils::RandomRange(1, UINT16_MAX), proof = random ^ m_magic;
  return {char(random), char(random >> 8), char(proof), char(proof >> 8)};
}

// A bare head without a tail. It leaves m_upSerial alone, so the numbering of messages doesn't
// notice it.
std::string M3Frames::Heartbeat() { return std::string(kHead, '\0'); }

std::string M3Frames::Encode(int code, std::string_view content) {
  std::string payload;
  MemoryBuffer::WriteInt(payload, uint32_t(code));
  if (!content.empty()) MemoryBuffer::WriteString(payload, content);
  const size_t size = payload.size();
  // The length has two bytes in the head, so 65535 is the most it can say. The check comes before
  // the serial is counted up: a refused message uses no number.
  if (size > UINT16_MAX) {
    throw std::runtime_error(engine::Format("EncodeAndSend: payload too large ({0} >= 65536)", size));
  }
  constexpr char kMessage = 1;
  // The first message has serial 1, and 0 follows 255. A payload of 300 bytes, 0x012C, has the
  // length bytes 2C 01.
  return std::string{kMessage, char(++m_upSerial), char(size), char(size >> 8)} + payload +
         std::string(kTail, '\0');
}

// ---------------------------------------------------------------- from the server

void M3Frames::Append(std::string_view bytes) {
  // Drops what Next has already read, so the buffer holds only the unread rest.
  m_received.erase(0, std::exchange(m_read, 0));
  m_received += bytes;
}

bool M3Frames::TakeHello(std::string_view left) {
  const uint32_t magic = (Byte(left, 0) ^ Byte(left, 2)) | (Byte(left, 1) ^ Byte(left, 3)) << 8;
  if (magic != m_magic) {
    throw Fault{DisconnectReason::BadMagic, engine::Format("bad magic received: {0:X}", magic)};
  }
  m_read += kHead;
  return true;
}

std::optional<M3Frames::Message> M3Frames::Next() {
  for (;;) {
    const std::string_view left = std::string_view(m_received).substr(m_read);
    if (left.size() < kHead) return {};
    if (!m_isGreeted) {
      m_isGreeted = TakeHello(left);
      continue;
    }
    const size_t length = Byte(left, 2) | Byte(left, 3) << 8;
    // A length of 5 needs 11 bytes in all. Until they are there nothing is consumed, and the next
    // call starts at the same head.
    if (left.size() < kHead + length + kTail) return {};
    const uint8_t serial = uint8_t(left[1]), expected = uint8_t(m_downSerial + 1);
    if (serial != expected) {
      throw Fault{DisconnectReason::BadSerial,
                  engine::Format("bad network serial:{0} expected:{1}", serial, expected)};
    }
    m_downSerial = serial;
    m_read += kHead + length + kTail;
    // An empty frame carries no message, but its serial has been counted like any other.
    if (length == 0) continue;  // it lives
    try {
      // The payload still lies in m_received: m_read has moved on, but bytes are erased only in
      // Append.
      MemoryBuffer payload(left.substr(kHead, length));
      Message message;
      message.code = payload.ReadInt();
      message.error = payload.ReadInt();
      message.content = payload.ReadString();
      return message;
    } catch (const std::runtime_error& e) {
      throw Fault{DisconnectReason::Corrupted, std::string("unpack error: ") + e.what()};
    }
  }
}

}  // namespace net

/*
 * Builds a RIFF file from a list of headers, a list of samples and an index at its end. Streams
 * are registered first, and the first sample puts provisional headers in front. Closing appends
 * the index and writes the headers over the old ones, now with final counts and lengths. That
 * works because they take the same room both times, so no stream may be added in between.
 * m_contentStart marks where the sample list begins and also tells whether headers exist yet.
 */
#include "Windows/AviFile.h"

#include <algorithm>
#include <cstring>

namespace {
// Two flags that happen to share a value: the first goes into the main header, the second into the
// index entries.
constexpr uint32_t kHasIndex = 0x10, kIsKeyFrame = 0x10;
constexpr uint64_t kMostBytes = 1u << 30; // readers without the later extensions go no further

// Collects a part of the headers, whose length stands before it.
class Part
{
public:
    Part& Add(const char* fourCharacters)
    {
        // Exactly four bytes are read, so a name needs no terminating zero; those in Chunk have
        // none.
        const auto* bytes = reinterpret_cast<const std::byte*>(fourCharacters);
        m_bytes.insert(m_bytes.end(), bytes, bytes + 4);
        return *this;
    }
    Part& Add(std::initializer_list<uint32_t> numbers)
    {
        // RIFF numbers are little-endian, lowest byte first, whatever the machine's own order is.
        for (const uint32_t number : numbers)
            for (int shift = 0; shift < 32; shift += 8)
                m_bytes.push_back(std::byte(number >> shift & 0xFF));
        return *this;
    }
    Part& Add(const char* name, std::span<const std::byte> content)
    {
        Add(name).Add({static_cast<uint32_t>(content.size())});
        m_bytes.insert(m_bytes.end(), content.begin(), content.end());
        // Chunks start at even positions. The filler isn't counted in the length: 3 bytes are
        // announced as 3 and take up 4.
        if (content.size() % 2)
            m_bytes.push_back({});
        return *this;
    }
    Part& Add(const char* name, const Part& content) { return Add(name, content.m_bytes); }

    const std::vector<std::byte>& Bytes() const { return m_bytes; }

private:
    std::vector<std::byte> m_bytes;
};

uint32_t Pair(int32_t low, int32_t high)
{
    // The mask keeps a negative low half from spilling into the high one. Pair(640, 480) gives
    // 0x01E00280.
    return uint32_t(low & 0xFFFF) | uint32_t(high) << 16;
}
} // namespace

bool AviFile::Open(const std::filesystem::path& file)
{
    m_file.open(file, std::ios::binary | std::ios::trunc);
    return m_file.is_open();
}

size_t AviFile::AddStream(Stream stream)
{
    // The three vectors grow together, as a stream's number is its index in each of them.
    m_streams.push_back(std::move(stream));
    m_lengths.push_back(0);
    m_largest.push_back(0);
    return m_streams.size() - 1;
}

// Written once before the samples, and again when their number is known.
void AviFile::WriteHeaders()
{
    // The main header describes the first stream, so the pictures have to be added before the
    // texts. Its rate is a divisor and can't be 0; at 25 a second a picture lasts 40000
    // microseconds.
    const Stream& video = m_streams.front();
    Part headers;
    headers.Add("hdrl");
    headers.Add("avih",
                Part().Add({1'000'000 / video.rate, m_largest[0] * video.rate, 0, kHasIndex, m_lengths[0], 0,
                            uint32_t(m_streams.size()), m_largest[0], uint32_t(video.frame.right - video.frame.left),
                            uint32_t(video.frame.bottom - video.frame.top), 0, 0, 0, 0}));
    for (size_t i = 0; i < m_streams.size(); ++i) {
        const Stream& stream = m_streams[i];
        Part header;
        header.Add(stream.type).Add(stream.handler);
        header.Add({0, 0, 0, 1, stream.rate, 0, m_lengths[i], m_largest[i], 10000, 0,
                    Pair(stream.frame.left, stream.frame.top), Pair(stream.frame.right, stream.frame.bottom)});
        headers.Add("LIST", Part().Add("strl").Add("strh", header).Add("strf", stream.format));
    }
    Part start;
    start.Add("AVI ").Add("LIST", headers);
    // Has to be read before seekp moves the position. After the index it is the length of the
    // whole file, from which the 8 bytes of the RIFF name and length are taken off.
    const uint32_t end = m_contentStart ? static_cast<uint32_t>(m_file.tellp()) : 0;
    m_file.seekp(0);
    const auto write = [this](const Part& part) {
        m_file.write(reinterpret_cast<const char*>(part.Bytes().data()), std::streamsize(part.Bytes().size()));
    };
    write(Part().Add("RIFF").Add({end - std::min(end, 8u)}));
    write(start);
    // The end of the last sample: its 8 bytes of name and length, then its content rounded up to
    // even. The index behind it doesn't belong to the list.
    const uint32_t contentEnd =
        m_index.empty() ? 0
                        : m_contentStart + m_index.back().offset + 8 + (m_index.back().size + m_index.back().size % 2);
    write(Part().Add("LIST").Add({m_contentStart ? std::max(contentEnd, m_contentStart + 4) - m_contentStart : 4}));
    // Taken before "movi" is written, so offsets count from that name and the first sample has
    // offset 4.
    m_contentStart = static_cast<uint32_t>(m_file.tellp());
    write(Part().Add("movi"));
}

void AviFile::WriteChunk(size_t stream, std::span<const std::byte> sample)
{
    // The stream's number is a single digit, 0 to 9: pictures of stream 0 are "00db", texts of
    // stream 1 "01tx".
    Chunk chunk{{'0', char('0' + stream), 'd', 'b'}, 0, static_cast<uint32_t>(sample.size())};
    if (!std::strcmp(m_streams[stream].type, "txts"))
        std::memcpy(chunk.name + 2, "tx", 2);
    chunk.offset = static_cast<uint32_t>(m_file.tellp()) - m_contentStart;
    const Part part = Part().Add(chunk.name, sample);
    m_file.write(reinterpret_cast<const char*>(part.Bytes().data()), std::streamsize(part.Bytes().size()));
    m_index.push_back(chunk);
    ++m_lengths[stream];
    m_largest[stream] = std::max(m_largest[stream], chunk.size);
}

bool AviFile::Write(size_t stream, uint32_t position, std::span<const std::byte> sample)
{
    if (!m_file || stream >= m_streams.size() || position < m_lengths[stream])
        return false;
    if (!m_contentStart)
        WriteHeaders();
    if (uint64_t(m_file.tellp()) + sample.size() > kMostBytes)
        return false;
    // With 2 samples written and position 5, empty ones fill 2, 3 and 4. A position already
    // written was refused above, as samples are only appended.
    while (m_lengths[stream] < position)
        WriteChunk(stream, {});
    WriteChunk(stream, sample);
    return m_file.good();
}

bool AviFile::Close()
{
    if (!m_file.is_open())
        return false;
    if (m_contentStart) {
        Part index;
        // An uncompressed picture needs no other one to be shown, so each sample counts as a key
        // frame.
        for (const Chunk& chunk : m_index)
            index.Add(chunk.name).Add({kIsKeyFrame, chunk.offset, chunk.size});
        const Part part = Part().Add("idx1", index);
        m_file.write(reinterpret_cast<const char*>(part.Bytes().data()), std::streamsize(part.Bytes().size()));
        // Comes after the index, since the RIFF length covers that too.
        WriteHeaders();
    }
    m_file.close();
    return !m_file.fail();
}

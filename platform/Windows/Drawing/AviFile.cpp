#include "Windows/Drawing/AviFile.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace {
constexpr uint32_t kHasIndex = 0x10, kIsKeyFrame = 0x10;
constexpr size_t kMostParts = 1024; // the headers keep room for their indexes
constexpr uint64_t kHeaderStart = 12;
} // namespace

// Collects numbers and names in the order of the file.
class AviFile::Block
{
public:
    Block& Add(const char* fourCharacters)
    {
        for (int i = 0; i < 4; ++i)
            m_bytes.push_back(std::byte(fourCharacters[i]));
        return *this;
    }
    Block& Add(std::initializer_list<uint32_t> numbers)
    {
        for (const uint32_t number : numbers)
            for (int shift = 0; shift < 32; shift += 8)
                m_bytes.push_back(std::byte(number >> shift & 0xFF));
        return *this;
    }
    Block& AddLong(uint64_t number) { return Add({uint32_t(number), uint32_t(number >> 32)}); }
    Block& Add(const char* name, std::span<const std::byte> content) // with its length
    {
        Add(name).Add({static_cast<uint32_t>(content.size())});
        m_bytes.insert(m_bytes.end(), content.begin(), content.end());
        if (content.size() % 2)
            m_bytes.push_back({});
        return *this;
    }
    Block& Add(const char* name, const Block& content) { return Add(name, content.m_bytes); }
    void FillUp(size_t size) { m_bytes.resize(size); }

    const std::vector<std::byte>& Bytes() const { return m_bytes; }

private:
    std::vector<std::byte> m_bytes;
};

static uint32_t Pair(int32_t low, int32_t high)
{
    return uint32_t(low & 0xFFFF) | uint32_t(high) << 16;
}

bool AviFile::Open(const std::filesystem::path& file)
{
    m_file.open(file, std::ios::binary | std::ios::trunc);
    return m_file.is_open();
}

size_t AviFile::AddStream(Stream stream)
{
    const bool isText = !std::strcmp(stream.type, "txts");
    const char number = char('0' + m_tracks.size());
    m_tracks.push_back({std::move(stream), {'0', number, isText ? 't' : 'd', isText ? 'x' : 'b'}, 0, 0, {}});
    return m_tracks.size() - 1;
}

void AviFile::Put(const Block& block)
{
    m_file.write(reinterpret_cast<const char*>(block.Bytes().data()), std::streamsize(block.Bytes().size()));
    m_position += block.Bytes().size();
}

void AviFile::PutAt(uint64_t position, const Block& block)
{
    const uint64_t end = std::exchange(m_position, position);
    m_file.seekp(std::streamoff(position));
    Put(block);
    m_file.seekp(std::streamoff(end));
    m_position = end;
}

// --- Headers ---------------------------------------------------------------------------------------------------------

// Written once before the samples, and again when their numbers are known.
void AviFile::PutHeaders()
{
    const Track& video = m_tracks.front();
    const RECT& frame = video.stream.frame;
    Block headers;
    headers.Add("hdrl");
    headers.Add("avih",
                Block().Add({1'000'000 / video.stream.rate, video.largest * video.stream.rate, 0, kHasIndex,
                             m_firstFrames, 0, uint32_t(m_tracks.size()), video.largest,
                             uint32_t(frame.right - frame.left), uint32_t(frame.bottom - frame.top), 0, 0, 0, 0}));
    for (const Track& track : m_tracks) {
        const Stream& stream = track.stream;
        Block header;
        header.Add(stream.type).Add(stream.handler);
        header.Add({0, 0, 0, 1, stream.rate, 0, track.length, track.largest, 10000, 0,
                    Pair(stream.frame.left, stream.frame.top), Pair(stream.frame.right, stream.frame.bottom)});

        constexpr uint32_t kIndexOfIndexes = 4; // the numbers of each entry
        constexpr size_t kStartSize = 24, kEntrySize = 16;
        Block indexes;
        indexes.Add({kIndexOfIndexes, uint32_t(track.indexes.size())}).Add(track.chunkName).Add({0, 0, 0});
        for (const Index& index : track.indexes)
            indexes.AddLong(index.position).Add({index.size, index.sampleCount});
        indexes.FillUp(kStartSize + kMostParts * kEntrySize);
        headers.Add("LIST", Block().Add("strl").Add("strh", header).Add("strf", stream.format).Add("indx", indexes));
    }
    Block length; // of all parts
    length.Add({video.length}).FillUp(248);
    headers.Add("LIST", Block().Add("odml").Add("dmlh", length));
    Put(Block().Add("LIST", headers));
}

bool AviFile::Begin()
{
    if (!m_file.is_open() || m_tracks.empty() || IsBegun())
        return false;
    BeginPart();
    return m_file.flush().good();
}

// --- Parts -----------------------------------------------------------------------------------------------------------

void AviFile::BeginPart()
{
    m_partStart = m_position;
    Put(Block().Add("RIFF").Add({0}).Add(m_partCount ? "AVIX" : "AVI "));
    if (!m_partCount)
        PutHeaders();
    m_listStart = m_position;
    Put(Block().Add("LIST").Add({0}).Add("movi"));
    ++m_partCount;
}

void AviFile::EndPart()
{
    const uint64_t names = m_listStart + 8; // offsets count from here
    for (size_t i = 0; i < m_tracks.size(); ++i) {
        constexpr uint32_t kIndexOfChunks = 0x01000002;
        Block entries;
        uint32_t count = 0;
        for (const Chunk& chunk : m_chunks)
            if (chunk.stream == i) {
                entries.Add({chunk.offset + 8, chunk.size}); // of the content
                ++count;
            }
        if (!count)
            continue;
        Block index;
        index.Add({kIndexOfChunks, count}).Add(m_tracks[i].chunkName).AddLong(names).Add({0});
        const char name[] = {'i', 'x', '0', char('0' + i)};
        const uint64_t start = m_position;
        Put(Block().Add(name).Add({uint32_t(index.Bytes().size() + entries.Bytes().size())}));
        Put(index);
        Put(entries);
        m_tracks[i].indexes.push_back({start, uint32_t(m_position - start), count});
    }
    const uint64_t listEnd = m_position;
    if (m_partCount == 1) { // the index that old players know
        m_firstFrames = m_tracks.front().length;
        Block index;
        for (const Chunk& chunk : m_chunks)
            index.Add(m_tracks[chunk.stream].chunkName).Add({kIsKeyFrame, chunk.offset, chunk.size});
        Put(Block().Add("idx1", index));
    }
    PutAt(m_listStart + 4, Block().Add({uint32_t(listEnd - names)}));
    PutAt(m_partStart + 4, Block().Add({uint32_t(m_position - m_partStart - 8)}));
    m_chunks.clear();
}

// --- Samples ---------------------------------------------------------------------------------------------------------

bool AviFile::PutChunk(size_t stream, std::span<const std::byte> sample)
{
    constexpr uint64_t kIndexed = 24; // bytes for each chunk, in both indexes
    const uint64_t end = m_position + 8 + sample.size() + (m_chunks.size() + 1) * kIndexed;
    if (!m_chunks.empty() && end - m_partStart > m_partSize) {
        if (m_partCount == kMostParts)
            return false;
        EndPart();
        BeginPart();
    }
    Track& track = m_tracks[stream];
    const auto size = static_cast<uint32_t>(sample.size());
    m_chunks.push_back({stream, uint32_t(m_position - m_listStart - 8), size});
    Put(Block().Add(track.chunkName).Add({size}));
    m_file.write(reinterpret_cast<const char*>(sample.data()), std::streamsize(size));
    m_position += size;
    if (size % 2) {
        m_file.put(0);
        ++m_position;
    }
    ++track.length;
    track.largest = std::max(track.largest, size);
    return m_file.good();
}

bool AviFile::Write(size_t stream, uint32_t position, std::span<const std::byte> sample)
{
    if (!IsBegun() || !m_file || stream >= m_tracks.size() || position < m_tracks[stream].length)
        return false;
    while (m_tracks[stream].length < position)
        if (!PutChunk(stream, {}))
            return false;
    return PutChunk(stream, sample);
}

bool AviFile::Close()
{
    if (!m_file.is_open())
        return false;
    if (IsBegun()) {
        EndPart();
        m_file.seekp(kHeaderStart);
        PutHeaders();
    }
    m_file.close();
    return !m_file.fail();
}

// Writes AVI files: uncompressed pictures, and texts that go with them.
#pragma once

#include "Windows/Types.h"

#include <cstddef>
#include <filesystem>
#include <fstream>
#include <span>
#include <vector>

class AviFile
{
public:
    struct Stream
    {
        char type[5];    // "vids", "txts"
        char handler[5]; // "DIB ", ...
        uint32_t rate;   // samples a second
        RECT frame;
        std::vector<std::byte> format;
    };

    // A long file consists of parts. Old players read the first one only, and none that is larger than 1 GiB.
    explicit AviFile(uint64_t partSize = 1u << 30) : m_partSize(partSize) {}
    AviFile(const AviFile&) = delete;
    AviFile& operator=(const AviFile&) = delete;
    ~AviFile() { Close(); }

    bool Open(const std::filesystem::path& file); // false: it can't be written
    size_t AddStream(Stream stream);              // answers its number; the pictures come first
    bool Begin();                                 // all streams are known. False: the disk is full
    // Samples that are left out before the position are empty. False when the disk is full, or the file: it holds a
    // thousand parts.
    bool Write(size_t stream, uint32_t position, std::span<const std::byte> sample);
    bool Close(); // whether everything is in the file

private:
    struct Chunk
    {
        size_t stream;
        uint32_t offset, size; // from the list of samples; without header
    };
    struct Index // of the samples that a stream has in a part
    {
        uint64_t position;
        uint32_t size, sampleCount;
    };
    struct Track
    {
        Stream stream;
        char chunkName[5];
        uint32_t length, largest; // in samples and bytes
        std::vector<Index> indexes;
    };
    class Block;

    bool IsBegun() const { return m_listStart != 0; }
    void Put(const Block& block);
    void PutAt(uint64_t position, const Block& block); // over what is there
    void PutHeaders();
    void BeginPart();
    void EndPart();
    bool PutChunk(size_t stream, std::span<const std::byte> sample);

    std::ofstream m_file;
    uint64_t m_position = 0;
    uint64_t m_partSize;
    uint64_t m_partStart = 0, m_listStart = 0; // of the part that is written, and its list of samples
    std::vector<Chunk> m_chunks;               // in this part
    std::vector<Track> m_tracks;
    size_t m_partCount = 0;
    uint32_t m_firstFrames = 0; // that are in the first part
};

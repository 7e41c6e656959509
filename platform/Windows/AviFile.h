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

    AviFile() = default;
    AviFile(const AviFile&) = delete;
    AviFile& operator=(const AviFile&) = delete;
    ~AviFile() { Close(); }

    bool Open(const std::filesystem::path& file); // false: it can't be written
    // All streams come before the first sample. Answers the stream's number.
    size_t AddStream(Stream stream);
    // Samples that are left out before the position are empty. False when the disk is full, or the file: it holds 1
    // GiB.
    bool Write(size_t stream, uint32_t position, std::span<const std::byte> sample);
    bool Close(); // whether everything is in the file

private:
    struct Chunk
    {
        char name[4];
        uint32_t offset, size;
    };

    void WriteHeaders();
    void WriteChunk(size_t stream, std::span<const std::byte> sample);

    std::ofstream m_file;
    std::vector<Stream> m_streams;
    std::vector<uint32_t> m_lengths, m_largest; // of the streams, in samples and bytes
    std::vector<Chunk> m_index;
    uint32_t m_contentStart = 0; // of the list of samples; 0: there is none yet
};

/*
 * Reads and writes WAV files of one plain form: a head of 44 bytes followed by 16-bit samples.
 * Reading maps the file and lets the samples point into it, without copying them. Both ways build
 * the head from a Samples; a file is accepted only if its own head is the same byte for byte.
 */
#include "engine/audio/SoundFile.h"

#include "engine/platform/Files.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstring>

namespace engine {

namespace {

/// As every WAV file of plain samples begins that has nothing to add.
struct WavHead {
    char Riff[4] = {'R', 'I', 'F', 'F'};
    uint32_t RestOfFile = 0;
    char WaveFormat[8] = {'W', 'A', 'V', 'E', 'f', 'm', 't', ' '};
    uint32_t FormatSize = 16;
    uint16_t Coding = 1;
    uint16_t Channels = 1;
    uint32_t Frequency = 44100;
    uint32_t BytesPerSecond = 0;
    uint16_t BytesPerFrame = 0;
    uint16_t Bits = 16;
    char Data[4] = {'d', 'a', 't', 'a'};
    uint32_t DataSize = 0;

    // Members are initialised in the order of their declaration, so Channels and Frequency are
    // ready for those that use them. 44100 in stereo gives 176400 bytes a second and 4 bytes a
    // frame.
    explicit WavHead(const Samples& samples)
        : Channels(uint16_t(samples.Channels)),
          Frequency(uint32_t(samples.Frequency)),
          BytesPerSecond(Frequency * Channels * 2),
          BytesPerFrame(uint16_t(Channels * 2)),
          DataSize(uint32_t(samples.Frames * Channels * 2)) {
        // DataSize is declared later, so this waits for the body. The first 8 bytes do not count:
        // 1000 mono frames make 2000 bytes of data and 2036 here.
        RestOfFile = DataSize + sizeof(WavHead) - 8;
    }
};
// The head is copied and compared as raw bytes, so there must be no padding in it.
static_assert(sizeof(WavHead) == 44);

/// A file in memory as long as somebody looks at it.
std::shared_ptr<const std::byte> Map(const std::filesystem::path& file, size_t& size) {
    const int opened = open(file.c_str(), O_RDONLY | O_CLOEXEC);
    if (opened < 0) return nullptr;
    struct stat about {};
    void* mapped = MAP_FAILED;
    if (fstat(opened, &about) == 0 && about.st_size > 0)
        mapped = mmap(nullptr, size_t(about.st_size), PROT_READ, MAP_PRIVATE, opened, 0);
    // The mapping stays after the file is closed.
    close(opened);
    if (mapped == MAP_FAILED) return nullptr;
    size = size_t(about.st_size);
    return {static_cast<const std::byte*>(mapped),
            [size](const std::byte* from) { munmap(const_cast<std::byte*>(from), size); }};
}

}  // namespace

std::optional<Samples> OpenSoundFile(const std::filesystem::path& file) {
    size_t size = 0;
    const std::shared_ptr<const std::byte> bytes = Map(file, size);
    if (!bytes || size < sizeof(WavHead)) return {};
    WavHead head{Samples{}};
    std::memcpy(&head, bytes.get(), sizeof head);
    // Must come before the division by Channels below. The sizes have to match exactly, so a file
    // that was cut short or has something after its samples is turned down.
    if (head.Channels < 1 || head.Channels > 2 || head.Frequency < 1 || sizeof head + head.DataSize != size) return {};
    Samples samples;
    samples.Channels = head.Channels;
    samples.Frequency = int(head.Frequency);
    samples.Frames = head.DataSize / (size_t(head.Channels) * 2);
    // Whatever was not checked above, such as Coding, Bits or the byte rates, shows up as a
    // difference from this head.
    const WavHead expected(samples);
    if (std::memcmp(&head, &expected, sizeof head) != 0) return {};
    // Shares ownership with the mapping, which therefore lasts until the last copy of these
    // samples is gone.
    samples.Values = {bytes, reinterpret_cast<const int16_t*>(bytes.get() + sizeof head)};
    return samples;
}

bool WriteSoundFile(const std::filesystem::path& file, const Samples& samples) {
    const WavHead head(samples);
    std::string bytes(sizeof head + head.DataSize, '\0');
    std::memcpy(bytes.data(), &head, sizeof head);
    std::memcpy(bytes.data() + sizeof head, samples.Values.get(), head.DataSize);
    return Files::Write(file, bytes);
}

}  // namespace engine

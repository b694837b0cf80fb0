/*
 * Decodes the files of a clip into one picture per `Read`, scaled to the size asked for. The first
 * `Read` opens the first file; `Decode` then fetches a frame, `GoOn` moves to the next file or
 * round when there is none, and `Convert` fills `Pixels`. `Until` carries the time across files
 * and rounds. `Read` changes all of this without a lock, so one call must be over before the next
 * begins and before its results are used; `VideoPlayer` completes its job first.
 */
#include "engine/video/VideoReader.h"

#include "engine/core/Log.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include <cstring>

namespace engine::detail {

struct VideoReader::Film {
    AVFormatContext* File = nullptr;
    AVCodecContext* Decoder = nullptr;
    AVPacket* Packet = av_packet_alloc();
    AVFrame* Frame = av_frame_alloc();
    SwsContext* Scaler = nullptr;
    int Stream = -1;
    double First = 0;  // seconds: the time that the file gives its first picture
    double Begin = 0;  // of this round
    int Pictures = 0;  // of this round
    bool IsDraining = false;

    ~Film() {
        sws_freeContext(Scaler);
        av_frame_free(&Frame);
        av_packet_free(&Packet);
        avcodec_free_context(&Decoder);
        avformat_close_input(&File);
    }
};

VideoReader::VideoReader(std::vector<std::filesystem::path> files, Int2 size, bool loops)
    : _files(std::move(files)), _size(size), _loops(loops) {}
VideoReader::~VideoReader() = default;

void VideoReader::Read() {
    // Emptied first, because empty pixels are the sign for the end: each way out before `Convert`
    // leaves them so.
    Pixels.clear();
    if (_isBroken) return;
    if (!_film && !Open()) return;
    if (Decode() || GoOn()) Convert();
}

/// With the next file, or from the beginning. False when the film is over.
bool VideoReader::GoOn() {
    const bool isLast = _current + 1 == _files.size();
    // A file that gave no picture at all ends the film, even one that loops.
    if (_film->Pictures == 0 || (isLast && !_loops)) return false;
    if (_files.size() == 1) {
        Rewind();
        return Decode();
    }
    _current = isLast ? 0 : _current + 1;
    if (!Open()) return false;
    // `Open` has made a new `Film` that begins at 0, so the time reached so far is handed over
    // only after it.
    _film->Begin = Until;
    return Decode();
}

bool VideoReader::Open() {
    _film = std::make_unique<Film>();
    _isBroken = !OpenFile();
    if (_isBroken) Log::Error("cannot play ", _files[_current].string(), ": no film that can be decoded");
    return !_isBroken;
}

bool VideoReader::OpenFile() {
    if (avformat_open_input(&_film->File, _files[_current].c_str(), nullptr, nullptr) < 0) return false;
    if (avformat_find_stream_info(_film->File, nullptr) < 0) return false;
    const AVCodec* codec = nullptr;
    _film->Stream = av_find_best_stream(_film->File, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0);
    if (_film->Stream < 0 || !codec) return false;
    _film->Decoder = avcodec_alloc_context3(codec);
    const AVStream& stream = *_film->File->streams[_film->Stream];
    return avcodec_parameters_to_context(_film->Decoder, stream.codecpar) >= 0 &&
           avcodec_open2(_film->Decoder, codec, nullptr) >= 0;
}

/// False at the end of the file.
bool VideoReader::Decode() {
    Film& film = *_film;
    for (;;) {
        const int got = avcodec_receive_frame(film.Decoder, film.Frame);
        if (got == 0) break;
        // EAGAIN means that the decoder wants more packets. While draining there are no more to
        // give, so anything but a frame is the end.
        if (got != AVERROR(EAGAIN) || film.IsDraining) return false;
        if (av_read_frame(film.File, film.Packet) < 0) {
            film.IsDraining = true;
            // An empty packet makes the decoder hand out the frames it still holds back; without
            // it the last pictures would be lost.
            avcodec_send_packet(film.Decoder, nullptr);
            continue;
        }
        if (film.Packet->stream_index == film.Stream) avcodec_send_packet(film.Decoder, film.Packet);
        av_packet_unref(film.Packet);
    }
    const AVStream& stream = *film.File->streams[film.Stream];
    const double at = double(film.Frame->best_effort_timestamp) * av_q2d(stream.time_base);
    if (film.Pictures++ == 0) film.First = at;
    const AVRational rate = av_guess_frame_rate(film.File, film.File->streams[film.Stream], film.Frame);
    // Time within the file counts from its first picture, plus the length of one. With 25 pictures
    // a second and a first one at 0.5, the one at 0.58 lasts until 0.58 - 0.5 + 0.04 = 0.12. An
    // unknown rate is taken as 25.
    Until = film.Begin + at - film.First + (rate.num > 0 ? av_q2d(av_inv_q(rate)) : 0.04);
    return true;
}

void VideoReader::Rewind() {
    Film& film = *_film;
    av_seek_frame(film.File, film.Stream, 0, AVSEEK_FLAG_BACKWARD);
    // A drained decoder takes no packets again until it is flushed.
    avcodec_flush_buffers(film.Decoder);
    film.IsDraining = false;
    film.Pictures = 0;
    film.Begin = Until;
}

void VideoReader::Convert() {
    const AVFrame& frame = *_film->Frame;
    _film->Scaler = sws_getCachedContext(_film->Scaler, frame.width, frame.height, AVPixelFormat(frame.format), _size.x,
                                         _size.y, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    if (!_film->Scaler) return;
    constexpr int Group = 8;  // so many pixels the scaler writes at once, also past the end of a row
    // For a width of 30 a row needs 120 bytes but gets room for 32 pixels, 128 bytes.
    const int row = _size.x * 4, room = (_size.x + Group - 1) / Group * Group * 4;
    Pixels.resize(size_t(room) * size_t(_size.y));
    uint8_t* const pixels = reinterpret_cast<uint8_t*>(Pixels.data());
    // Starting at the last row with a negative stride turns the picture upside down while it is
    // scaled.
    uint8_t* const planes[] = {pixels + room * (_size.y - 1)};
    const int strides[] = {-room};  // a film runs from the top down
    sws_scale(_film->Scaler, frame.data, frame.linesize, 0, frame.height, planes, strides);
    // Closes the gaps between rows. Row 0 is in place already; the others move towards the front
    // in rising order, so none is overwritten before it has moved. Source and target may overlap,
    // hence `memmove`.
    for (int y = 1; y < _size.y && room > row; ++y) std::memmove(pixels + y * row, pixels + y * room, size_t(row));
    Pixels.resize(size_t(row) * size_t(_size.y));
}

}  // namespace engine::detail

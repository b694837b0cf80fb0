/*
 * Encodes pictures as MPEG-4 into an mp4 file. The constructor opens encoder and file and writes
 * the header; each `Add` scales a picture into the one shared frame and sends it through `Encode`;
 * `Finish` drains the encoder and writes the trailer. `IsGood` links them: after the first failure
 * further pictures are dropped and `Finish` returns false.
 */
#include "engine/video/VideoWriter.h"

#include "engine/core/Log.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

namespace engine {

struct VideoWriter::Film {
    AVFormatContext* File = nullptr;
    AVCodecContext* Encoder = nullptr;
    AVFrame* Frame = av_frame_alloc();
    AVPacket* Packet = av_packet_alloc();
    SwsContext* Scaler = nullptr;
    bool IsGood = false;

    ~Film() {
        sws_freeContext(Scaler);
        av_packet_free(&Packet);
        av_frame_free(&Frame);
        avcodec_free_context(&Encoder);
        // Freeing the format context doesn't close the file that `avio_open` opened, so that comes
        // first. `File` is null if `Open` failed early.
        if (File) avio_closep(&File->pb);
        avformat_free_context(File);
    }
    bool Open(const std::filesystem::path& file, Int2 size, int rate);
    bool Encode(const AVFrame* frame);
};

bool VideoWriter::Film::Open(const std::filesystem::path& file, Int2 size, int rate) {
    // The pixel format keeps one colour sample for 2 x 2 pixels, so 641 x 361 becomes 640 x 360.
    size = size / 2 * 2;
    const AVCodec* codec = avcodec_find_encoder(AV_CODEC_ID_MPEG4);
    if (!codec || avformat_alloc_output_context2(&File, nullptr, "mp4", file.c_str()) < 0) return false;
    Encoder = avcodec_alloc_context3(codec);
    Encoder->width = size.x;
    Encoder->height = size.y;
    Encoder->pix_fmt = AV_PIX_FMT_YUV420P;
    // One tick is one picture, which is why `Add` only counts `pts` up: at 30 a second, picture 45
    // stands at 1.5 seconds.
    Encoder->time_base = {1, rate};
    Encoder->framerate = {rate, 1};
    Encoder->gop_size = rate;
    Encoder->flags |= AV_CODEC_FLAG_QSCALE;
    Encoder->global_quality = FF_QP2LAMBDA * 8;  // 1: best .. 31
    // Such a container wants the codec's headers at its head instead of in the packets. The
    // encoder must know before it is opened.
    if (File->oformat->flags & AVFMT_GLOBALHEADER) Encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    if (avcodec_open2(Encoder, codec, nullptr) < 0) return false;

    AVStream* stream = avformat_new_stream(File, nullptr);
    stream->time_base = Encoder->time_base;
    avcodec_parameters_from_context(stream->codecpar, Encoder);
    Frame->format = Encoder->pix_fmt;
    Frame->width = size.x;
    Frame->height = size.y;
    Frame->quality = Encoder->global_quality;
    Frame->pts = 0;
    return av_frame_get_buffer(Frame, 0) >= 0 && avio_open(&File->pb, file.c_str(), AVIO_FLAG_WRITE) >= 0 &&
           avformat_write_header(File, nullptr) >= 0;
}

bool VideoWriter::Film::Encode(const AVFrame* frame) {
    // Null instead of a frame tells the encoder that no more follow, so the loop below gets the
    // packets it held back. After an ordinary frame there may be none yet.
    if (avcodec_send_frame(Encoder, frame) < 0) return false;
    while (avcodec_receive_packet(Encoder, Packet) == 0) {
        Packet->duration = 1;  // or the file ends where its last picture begins, and players leave that out
        // Writing the header may have given the stream another time base than the encoder's.
        av_packet_rescale_ts(Packet, Encoder->time_base, File->streams[0]->time_base);
        if (av_interleaved_write_frame(File, Packet) < 0) return false;
    }
    return true;
}

VideoWriter::VideoWriter(const std::filesystem::path& file, Int2 size, int picturesPerSecond)
    : _film(std::make_unique<Film>()) {
    _film->IsGood = _film->Open(file, size, picturesPerSecond);
    if (!_film->IsGood) Log::Error("cannot write the film ", file.string());
}

VideoWriter::~VideoWriter() { Finish(); }

void VideoWriter::Add(const Picture& picture) {
    if (!_film || !_film->IsGood) return;
    AVFrame& frame = *_film->Frame;
    _film->Scaler =
        sws_getCachedContext(_film->Scaler, picture.Width, picture.Height, AV_PIX_FMT_RGBA, frame.width, frame.height,
                             AVPixelFormat(frame.format), SWS_AREA, nullptr, nullptr, nullptr);
    _film->IsGood = _film->Scaler != nullptr;
    if (!_film->IsGood) return;
    const uint8_t* const planes[] = {picture.Pixels.data()};
    const int strides[] = {picture.Width * 4};
    // The encoder may still hold the buffer of the picture before; then the frame gets one of its
    // own before it is overwritten.
    av_frame_make_writable(&frame);
    sws_scale(_film->Scaler, planes, strides, 0, picture.Height, frame.data, frame.linesize);
    _film->IsGood = _film->Encode(_film->Frame);
    ++_film->Frame->pts;
}

bool VideoWriter::Finish() {
    if (!_film) return false;
    // The order matters: the trailer may follow only a header that was written, and only after the
    // last packets.
    const bool isGood = _film->IsGood && _film->Encode(nullptr) && av_write_trailer(_film->File) >= 0;
    // Closes the file. A second call, such as the destructor's after an explicit `Finish`, finds
    // no film and returns false.
    _film.reset();
    return isGood;
}

}  // namespace engine

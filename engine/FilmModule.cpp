/*
 * Decodes a film with FFmpeg from a file held in memory. Source lets the library read and seek in
 * that memory, Decoder shares the packets out to a Track for the pictures and one for the sound,
 * and DecodedFilm turns their frames into RGBA pixels and 16-bit stereo. advance() drives it all:
 * it reads ahead, decodes the sound that has been read, and then takes pictures up to the given
 * second. openFilm() hands out a film only if it has pictures, and the other methods rely on that.
 */
#include "engine/Film.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cstring>
#include <deque>
#include <utility>

namespace engine {
namespace {

constexpr double secondsAhead = 1;
constexpr int bufferSize = 1 << 16;

// A deleter made from one of FFmpeg's free functions, which take the address of a pointer in order
// to clear it; here that is only the local copy.
template <auto free>
struct Free {
    template <class T>
    void operator()(T* thing) const {
        free(&thing);
    }
};
using Packet = std::unique_ptr<AVPacket, Free<av_packet_free>>;
using Frame = std::unique_ptr<AVFrame, Free<av_frame_free>>;

// The file as the library reads it.
struct Source {
    // The reader keeps the address of this object, so a Source must stay where it was built.
    explicit Source(std::string file) : data(std::move(file)) {
        reader = avio_alloc_context(static_cast<uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, this, read,
                                    nullptr, seek);
    }
    // The library may have replaced the buffer, so it is the one the reader holds now that is
    // freed. avio_context_free() doesn't do that by itself.
    ~Source() {
        av_freep(&reader->buffer);
        avio_context_free(&reader);
    }

    static int read(void* opaque, uint8_t* to, int size) {
        auto& source = *static_cast<Source*>(opaque);
        // at never exceeds the size, as seek() refuses more, so the difference can't wrap.
        const size_t count = std::min(static_cast<size_t>(size), source.data.size() - source.at);
        if (count == 0) return AVERROR_EOF;
        std::memcpy(to, source.data.data() + source.at, count);
        source.at += count;
        return static_cast<int>(count);
    }
    static int64_t seek(void* opaque, int64_t offset, int from) {
        auto& source = *static_cast<Source*>(opaque);
        const auto size = static_cast<int64_t>(source.data.size());
        if (from == AVSEEK_SIZE) return size;
        if (from == SEEK_CUR) offset += static_cast<int64_t>(source.at);
        if (from == SEEK_END) offset += size;
        if (offset < 0 || offset > size) return AVERROR(EINVAL);
        source.at = static_cast<size_t>(offset);
        return offset;
    }

    std::string data;
    size_t at = 0;
    AVIOContext* reader;
};

// The pictures, or the sound.
struct Track {
    // Leaves codec null if the file has no such stream or it can't be opened; Decoder::track()
    // then drops the whole track.
    Track(AVFormatContext* format, AVMediaType type) {
        const AVCodec* kind = nullptr;
        index = av_find_best_stream(format, type, -1, -1, &kind, 0);
        if (index < 0) return;
        unit = av_q2d(format->streams[index]->time_base);
        codec.reset(avcodec_alloc_context3(kind));
        if (avcodec_parameters_to_context(codec.get(), format->streams[index]->codecpar) < 0 ||
            avcodec_open2(codec.get(), kind, nullptr) < 0)
            codec.reset();
    }

    // Null when the packets are used up.
    AVFrame* next() {
        // Asks for a frame first and feeds one packet only when the decoder wants more. The null
        // packet at the end makes it give out the frames it still holds; after them the result is
        // no longer EAGAIN and the loop ends. The next call uses the same frame again.
        while (codec) {
            const int result = avcodec_receive_frame(codec.get(), frame.get());
            if (result == 0) return frame.get();
            if (result != AVERROR(EAGAIN) || packets.empty()) break;
            avcodec_send_packet(codec.get(), packets.front().get());
            packets.pop_front();
        }
        return nullptr;
    }

    int index;
    double unit = 0;  // of its times, in seconds
    std::unique_ptr<AVCodecContext, Free<avcodec_free_context>> codec;
    Frame frame{av_frame_alloc()};
    std::deque<Packet> packets;  // not decoded yet; a null one at the end of the file
    double read = 0;             // how far the file has been read, in seconds
};

struct Decoder {
    explicit Decoder(std::string file)
        : source(std::move(file)),
          format(open(source.reader)),
          pictures(track(AVMEDIA_TYPE_VIDEO)),
          sound(track(AVMEDIA_TYPE_AUDIO)) {}
    ~Decoder() { sws_freeContext(painter); }

    static AVFormatContext* open(AVIOContext* reader) {
        AVFormatContext* format = avformat_alloc_context();
        format->pb = reader;
        // On failure this frees the format itself, so nothing is left to clean up.
        if (avformat_open_input(&format, nullptr, nullptr, nullptr) < 0) return nullptr;
        avformat_find_stream_info(format, nullptr);
        return format;
    }
    std::unique_ptr<Track> track(AVMediaType type) {
        auto track = format ? std::make_unique<Track>(format.get(), type) : nullptr;
        return track && track->codec ? std::move(track) : nullptr;
    }

    // Reads until there is enough of both pictures and sound: in the file, one of them may be ahead of the
    // other.
    void readUntil(double seconds) {
        // A missing track doesn't lag, or a film without sound would be read to its end at once.
        const auto lags = [seconds](const auto& track) { return track && track->read < seconds; };
        while (!ended && (lags(pictures) || lags(sound))) {
            Packet packet(av_packet_alloc());
            ended = av_read_frame(format.get(), packet.get()) < 0;
            for (Track* track : {pictures.get(), sound.get()}) {
                if (!track) continue;
                if (ended) {
                    // Each track needs a null packet of its own, to empty its decoder.
                    track->packets.push_back(nullptr);
                } else if (packet->stream_index == track->index) {
                    // Decoding times rise through a stream, while the times of showing may jump
                    // back and forth. A packet without one leaves the mark where it was.
                    if (packet->dts != AV_NOPTS_VALUE)
                        track->read = static_cast<double>(packet->dts) * track->unit;
                    track->packets.push_back(std::move(packet));
                    break;
                }
            }
        }
    }

    // The format reads through the source, so it is declared after it and destroyed before it.
    Source source;
    std::unique_ptr<AVFormatContext, Free<avformat_close_input>> format;
    std::unique_ptr<Track> pictures, sound;
    std::unique_ptr<SwrContext, Free<swr_free>> mixer;
    SwsContext* painter = nullptr;
    AVFrame* coming = nullptr;  // the next picture, before its time
    Frame due{av_frame_alloc()};
    bool ended = false;
};

class DecodedFilm : public Film {
public:
    explicit DecodedFilm(std::string file) : decoder_(std::move(file)) {
        if (isVisible()) pixels_.resize(static_cast<size_t>(width()) * height() * 4);
    }
    bool isVisible() const { return decoder_.pictures && width() > 0 && height() > 0; }

    int width() const override { return decoder_.pictures->codec->width; }
    int height() const override { return decoder_.pictures->codec->height; }
    bool advance(double seconds) override;
    bool over() const override { return decoder_.ended && !decoder_.coming; }

private:
    void decodeSound();

    Decoder decoder_;
};

bool DecodedFilm::advance(double seconds) {
    Decoder& d = decoder_;
    d.readUntil(seconds + secondsAhead);
    decodeSound();
    bool isNew = false;
    // Goes through all pictures that are due, but only the last is converted: at 25 a second, a
    // call for 0.1 after one for 0 passes the picture at 0.04 and shows the one at 0.08.
    while (true) {
        // coming points to the track's own frame, so next() must wait until its content has been
        // moved out.
        if (!d.coming) d.coming = d.pictures->next();
        if (!d.coming || static_cast<double>(d.coming->best_effort_timestamp) * d.pictures->unit > seconds)
            break;
        av_frame_unref(d.due.get());
        av_frame_move_ref(d.due.get(), std::exchange(d.coming, nullptr));
        isNew = true;
    }
    if (!isNew) return false;
    // If a film changes its size on the way, it is still shown in the first one.
    const AVFrame& picture = *d.due;
    d.painter = sws_getCachedContext(d.painter, picture.width, picture.height,
                                     static_cast<AVPixelFormat>(picture.format), width(), height(),
                                     AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr);
    uint8_t* const to[] = {pixels_.data()};
    const int pitch[] = {width() * 4};
    if (d.painter) sws_scale(d.painter, picture.data, picture.linesize, 0, picture.height, to, pitch);
    return true;
}

void DecodedFilm::decodeSound() {
    Decoder& d = decoder_;
    if (!d.sound) return;
    while (AVFrame* frame = d.sound->next()) {
        if (!d.mixer) {
            AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
            SwrContext* mixer = nullptr;
            swr_alloc_set_opts2(&mixer, &stereo, AV_SAMPLE_FMT_S16, frequency, &frame->ch_layout,
                                static_cast<AVSampleFormat>(frame->format), frame->sample_rate, 0, nullptr);
            d.mixer.reset(mixer);
            if (swr_init(mixer) < 0) {
                // Without its track the film goes on silently, and readUntil() no longer waits for
                // sound.
                d.sound.reset();
                return;
            }
        }
        const size_t before = sound_.size();
        const int most = swr_get_out_samples(d.mixer.get(), frame->nb_samples);
        // Makes room for the most that may come, then cuts it to what came. Both count samples per
        // channel, hence times 2: room for 1100 adds 2200 numbers, and 1024 converted ones leave
        // 2048.
        sound_.resize(before + static_cast<size_t>(std::max(most, 0)) * 2);
        auto* to = reinterpret_cast<uint8_t*>(sound_.data() + before);
        const int count = swr_convert(d.mixer.get(), &to, most,
                                      const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
        sound_.resize(before + static_cast<size_t>(std::max(count, 0)) * 2);
    }
}

}  // namespace

extern "C" std::unique_ptr<Film> openFilm(std::string file) {
    av_log_set_level(AV_LOG_QUIET);
    auto film = std::make_unique<DecodedFilm>(std::move(file));
    return film->isVisible() ? std::move(film) : nullptr;
}

}  // namespace engine

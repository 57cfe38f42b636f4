using Pelmora.Engine.Audio;
using Pelmora.Engine.Video;

namespace Pelmora.Engagement.Videos;

/// <summary>A location where films fill the screen.</summary>
public interface IVideoStage
{
    VideoPlayer VidPlayer { get; }
    SoundSource VidAudio { get; }

    /// <summary>Behind the film.</summary>
    Image VidBG { get; }
}

namespace Pelmora.Guidance;

/// <summary>The wait of a hint that is given only once.</summary>
public static class WaitingHints
{
    extension(Component owner)
    {
        /// <summary>
        /// Gives a hint after a while, or else when a question that is open then has been answered. A child who leaves gets none.
        /// </summary>
        public FrameTask HintAfter(float seconds, Action show)
        {
            return owner.Run(Wait());

            IEnumerator<Step> Wait()
            {
                yield return Step.Seconds(seconds);
                yield return Step.Until(() => !Managers.SoundManager.IsAsking && Managers.LocationManager.IsReady);
                show();
            }
        }
    }
}

namespace Pelmora.WorldProps;

/// <summary>What toys do with their particles. Each call means the one shower, and not those below its node.</summary>
internal static class Showers
{
    extension(Particles particles)
    {
        /// <summary>The colour of those to come; of two colours, the first.</summary>
        public Color StartColor => particles.Colors.Count > 0 ? particles.Colors[0] : Color.White;

        /// <summary>Those to come take a mixture of the two. It may be called in every frame.</summary>
        public void StartBetween(Color one, Color other)
        {
            particles.MixColors = true;
            particles.Colors.Clear();
            particles.Colors.Add(one);
            particles.Colors.Add(other);
        }

        public void StartIn(Color color) => particles.StartBetween(color, color);

        /// <summary>No new ones come, and those that are there are gone at once.</summary>
        public void Extinguish()
        {
            particles.Stop(andBelow: false);
            particles.Clear(andBelow: false);
        }
    }

    extension(IEnumerable<Particles> all)
    {
        public void Play()
        {
            foreach (var particles in all)
                particles.Play(andBelow: false);
        }

        public void Stop()
        {
            foreach (var particles in all)
                particles.Stop(andBelow: false);
        }

        public void Extinguish()
        {
            foreach (var particles in all)
                particles.Extinguish();
        }

        public void StartBetween(Color one, Color other)
        {
            foreach (var particles in all)
                particles.StartBetween(one, other);
        }

        public void StartIn(Color color) => all.StartBetween(color, color);
    }
}

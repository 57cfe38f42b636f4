namespace Pelmora.World;

/// <summary>The town and all around it, where the pets walk.</summary>
public sealed class WorldEnvironment : Component
{
    /// <summary>More would be a crowd.</summary>
    public const int PetMaxCount = 14;

    /// <summary>None while the world is not loaded.</summary>
    public static WorldEnvironment? S_World_Environment => App.Current.Get<Loaded>().World;

    protected override void OnCreated() => App.Current.Get<Loaded>().World = this;
    protected override void OnDestroyed() => App.Current.Get<Loaded>().World = null;

    private sealed class Loaded
    {
        public WorldEnvironment? World { get; set; }
    }
}

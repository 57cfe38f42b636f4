namespace Pelmora.World.Maps;

/// <summary>Bars the pets' way into a district for as long as it is not loaded.</summary>
public sealed class NavMeshDisabler : Component
{
    public string SceneName { get; set; } = "";

    /// <summary>Holds a <see cref="FloorBlocker"/>.</summary>
    public required Node NavBlocker { get; set; }

    /// <summary>Off leaves the blocker to whoever calls <see cref="SetBlockerEnabled"/>.</summary>
    public bool SceneBlockingEnabled { get; set; } = true;

    public void SetBlockerEnabled(bool active) => NavBlocker.IsSwitchedOn = active;

    protected override void OnStart()
    {
        if (SceneBlockingEnabled)
            Run(Watch());
    }

    private IEnumerator<Step> Watch()
    {
        while (true)
        {
            yield return Step.Seconds(1);
            SetBlockerEnabled(!WorldEnvironment.SceneLoaded(SceneName));
        }
    }
}

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>
/// Stands for the workshop among the managers. It has nothing to keep: designs are saved, and drawings are artwork.
/// </summary>
public sealed class CraftingManager : ManagerBase
{
    public override IEnumerator<Step> RunInitialization()
    {
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> RunSetup()
    {
        InitState = InitState.Complete;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        yield return Step.Through(RunInitialization());
        finished?.Invoke("");
    }

    public override IEnumerator<Step> RunAssetLoad()
    {
        yield return Step.NextFrame;
    }

    public void CreateCraftable(int id) { }
}

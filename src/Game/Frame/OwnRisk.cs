namespace Pelmora.Frame;

internal static class OwnRisk
{
    /// <summary>Takes a step in the component's own name, so that a mistake in it stops this component and nobody else.</summary>
    public static void Do(this Component component, Action step)
    {
        component.Run(Steps());

        IEnumerator<Step> Steps()
        {
            step();
            yield break;
        }
    }
}

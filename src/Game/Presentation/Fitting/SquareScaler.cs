namespace Pelmora.Presentation.Fitting;

/// <summary>Makes a node as high as it is wide.</summary>
public sealed class SquareScaler : Component
{
    public void MakeSquare() => Node.LocalScale = Node.LocalScale with { Y = Node.LocalScale.X };

    protected override void OnStart() => Run(MakeSquareTwice());

    private IEnumerator<Step> MakeSquareTwice()
    {
        MakeSquare();
        yield return Step.NextFrame;
        // Others have fitted it to the window by now.
        MakeSquare();
    }
}

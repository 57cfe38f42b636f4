using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Learning.Shapes;

/// <summary>A toy made of outlines. A child fills them one by one; then it says what it is and comes alive.</summary>
public sealed class ShapesObject : Component
{
    private const string Vowels = "aeiou";
    private const float SecondsToBeNamed = 2;

    private static readonly Vector3 OutOfView = new(-100, 0, 0);

    private SoundId _outcomeSound = "Shapes_Step2_Outcome";
    private ShapesType[] _requiredShapes = [];
    private int _completedCount;

    /// <summary>Its animation carries it away, so nothing has to make it vanish.</summary>
    public bool AnimateOffScreen { get; set; }

    /// <summary>Goes with the animation.</summary>
    public SoundId CompleteSFX { get; set; }

    /// <summary>Its spoken name; without one nothing is said.</summary>
    public SoundId ShapeObjSound { get; set; }
    public required Animator FigureAnimator { get; set; }
    public required Drawable FigureMesh { get; set; }
    public IReadOnlyList<ShapesObjectPart> Parts { get; set; } = [];

    public event Action? AnimationCompleted;

    /// <summary>It says what it is, in these lines.</summary>
    public event Action<SoundId[]>? Named;

    public void Setup()
    {
        _completedCount = 0;
        ToggleParts(false);
        ToggleShapePositions(false);
        FigureMesh.Enabled = false;
    }

    /// <summary>Each outline takes the first colour that its shape has; one without any keeps its own.</summary>
    public void SetShapeOutlineColors(IReadOnlyList<ShapeColorSetting> settings)
    {
        foreach (var part in Parts)
        {
            if (settings.FirstOrDefault(setting => setting.Shape == part.Shape) is { } setting)
                part.Outline.Color = setting.Color;
        }
    }

    public IReadOnlyList<ShapesType> GetRequiredShapes()
    {
        if (_requiredShapes.Length == 0)
            _requiredShapes = [.. Parts.Select(part => part.Shape).Distinct()];
        return _requiredShapes;
    }

    public Node? GetShapePartPosition(Collider collider) => PartOf(collider)?.ShapePos;

    public Node? GetAnyShapePartPosition(ShapesType shape) =>
        Parts.FirstOrDefault(part => part.Shape == shape)?.ShapePos;

    /// <summary>Where a shape of this kind is still missing.</summary>
    public Node? FindOpenPart(ShapesType shape) =>
        Parts.FirstOrDefault(part => part.Shape == shape && part.ColliderRef.Enabled)?.ShapePos;

    public bool IsObjectPartMatch(Collider collider, ShapesType shape) => PartOf(collider)?.Shape == shape;

    /// <returns>whether this has finished the toy</returns>
    public bool CompleteObjectPart(Collider collider)
    {
        // A quick child drops a second shape on a part while the first is still settling into it.
        if (PartOf(collider) is not { } part || !collider.Enabled)
            return false;
        _completedCount++;
        part.Outline.Enabled = false;
        collider.Enabled = false;
        part.ShowPicture(true);
        if (_completedCount != Parts.Count)
            return false;
        OnCompletedShapeObject();
        return true;
    }

    public void OnCompletedShapeObject()
    {
        if (Node.IsActive)
            Run(PlayFigure());
    }

    /// <summary>The figure's animation calls this at its end.</summary>
    public void OnAnimationComplete()
    {
        FigureAnimator.Speed = 0;
        if (AnimateOffScreen)
            FigureMesh.Enabled = false;
        Managers.SoundManager.StopSounds(CompleteSFX);
        AnimationCompleted?.Invoke();
    }

    public void ToggleParts(bool show)
    {
        foreach (var part in Parts)
            part.ShowPicture(show);
    }

    public void ToggleShapePositions(bool show)
    {
        foreach (var part in Parts)
            part.ShapePos.IsSwitchedOn = show;
    }

    public void ToggleOutlines(bool show)
    {
        foreach (var part in Parts)
            part.Outline.Enabled = show;
    }

    protected override void OnCreated()
    {
        // "ShapeObject_Owl" is "an owl".
        if (Node.Name.Split('_') is [_, [var first, ..], ..] && Vowels.Contains(char.ToLowerInvariant(first)))
            _outcomeSound = "Shapes_Step2_OutcomeAn";
    }

    protected override void OnDestroyed() => Managers.SoundManager.StopSounds(CompleteSFX);

    private ShapesObjectPart? PartOf(Collider collider) =>
        Parts.FirstOrDefault(part => part.ColliderRef == collider);

    private IEnumerator<Step> PlayFigure()
    {
        // The figure takes its first pose where nobody sees it.
        var place = FigureAnimator.Node.LocalPosition;
        FigureAnimator.Node.LocalPosition += OutOfView;
        FigureMesh.Enabled = true;
        FigureAnimator.Speed = 1;
        FigureAnimator.SetTrigger("Play");
        yield return Step.EndOfFrame;

        FigureAnimator.Speed = 0;
        FigureAnimator.Node.LocalPosition = place;
        ToggleParts(false);
        if (!ShapeObjSound.IsNone)
            Named?.Invoke([_outcomeSound, ShapeObjSound, "Shapes_Step2_End"]);
        yield return Step.Seconds(SecondsToBeNamed);

        FigureAnimator.Speed = 1;
        Managers.SoundManager.PlaySound(CompleteSFX);
    }
}

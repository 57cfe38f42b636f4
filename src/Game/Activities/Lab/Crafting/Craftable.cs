using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>Something that the child builds from parts, paints and draws on. It starts as the child has left it.</summary>
public partial class Craftable : Component, IPointerClick, IDrag, IEndDrag
{
    private const float SpinDegreesPerSecond = 10;
    private const float RestAfterDragSeconds = 1;
    private const float WipeSeconds = 3;
    private const float DimmedShare = 0.8f;
    private const float SecondsToLookAtIt = 1;
    private const float SecondsBetweenLooks = 0.1f;

    /// <summary>Nearer to the edges of the screen, a thing is not looked at.</summary>
    private const float EdgeOfSight = 0.15f;

    private CraftableSection? _textureSection;
    private CraftableSaveData? _saveData;
    private float _pauseRotateTimer;
    private bool _isDragging;

    /// <summary>As in the data file; in the world, one of several of a kind has its number behind it.</summary>
    public string Id { get; set; } = "";

    /// <summary>That number, while it is being built.</summary>
    public string AdditionalSaveId { get; set; } = "";
    public bool IsInWorld { get; set; }
    public IReadOnlyList<CraftableSection> Sections { get; set; } = [];
    public Particles? HighlightParticles { get; set; }

    /// <summary>What only a finished one has, such as the beam of a spaceship.</summary>
    public IReadOnlyList<Node> CompleteObjects { get; set; } = [];

    /// <summary>Off for what would show little from behind: flat things, and those with a face.</summary>
    public bool CanAutoRotate { get; set; } = true;
    public bool IsRotating { get; set; }

    /// <summary>Whether fingers may turn it.</summary>
    public bool CanRotate { get; set; }

    /// <summary>Its local angles when it started.</summary>
    public Vector3 DefaultRotation { get; private set; }
    public bool HasSaveData => _saveData != null;
    public Color MainColor => _textureSection?.Color ?? Color.White;

    public bool IsPlayingHighlightParticles
    {
        get => HighlightParticles is { IsEmitting: true };
        set
        {
            if (value)
                HighlightParticles?.Play();
            else
                HighlightParticles?.Stop();
        }
    }

    /// <summary>Parts, colours and drawing are back in their places.</summary>
    public Action? OnSetupComplete { get; set; }

    /// <summary>A section was tapped at a place in the world.</summary>
    public Action<Vector3, CraftableSection>? OnSelectPartCallback { get; set; }

    /// <summary>A finger wants to turn it this far about x and y.</summary>
    public Action<Vector2>? OnDragCallback { get; set; }

    public CraftableSection? GetSection(string id) => Sections.FirstOrDefault(section => section.ID == id);
    public CraftableSection? GetSection(Node node) => Sections.FirstOrDefault(section => section.GetPart(node) != null);

    public void SelectPart(PointerEvent click)
    {
        if (!_isDragging && click.Under is { } hit && GetSection(hit.Node) is { } section)
            OnSelectPartCallback?.Invoke(hit.Point, section);
    }

    public void OnDrag(PointerEvent pointer)
    {
        // Small fingers slip when they tap.
        if (!CanRotate || !_isDragging && !PointerRouter.HasSlipped(pointer))
            return;
        var way = _isDragging ? pointer.Movement : pointer.Position - pointer.PressPosition;
        _isDragging = true;
        _pauseRotateTimer = RestAfterDragSeconds;
        OnDragCallback?.Invoke(new(way.Y, -way.X));
    }

    public void OnEndDrag(PointerEvent pointer) => _isDragging = false;

    /// <summary>Lays the child's drawing on the main section, where <see cref="Paint"/> brings it to light.</summary>
    public void SetTexture(Texture texture) => _textureSection?.SetTexture(texture);

    public void Paint() =>
        Tween.StepFunction(progress => _textureSection?.SetTextureOffset(progress), WipeSeconds, EaseType.Linear, tag: "paint");

    /// <summary>Dims all but the section that is drawn on, or lets them come back.</summary>
    public void FadeMainHighlight(bool on, float progress)
    {
        progress = Math.Clamp(progress, 0, 1);
        var dimmed = DimmedShare * (on ? progress : 1 - progress);
        foreach (var section in Sections)
        {
            var shown = section == _textureSection ? section.Color : Color.Lerp(section.Color, Color.Black, dimmed);
            section.SetColor(shown, allowOverride: false, doDissolve: false);
            section.SetDimmed(section == _textureSection ? 0 : dimmed);
        }
    }

    public void SetComplete() => Switch(CompleteObjects, true);

    /// <summary>
    /// Once after the workshop has finished one of this kind, the toy in the world shows what it can do: as soon as the child
    /// looks at it.
    /// </summary>
    public static void GreetWhenNew(Component toy, string id, Action showOff)
    {
        if (ManagerDirector.Inst == null)
            return;
        var news = Managers.LocationManager.GetLocationStateSave("CraftingLocation");
        if (IsNew())
            toy.Run(WaitForChild());

        bool IsNew()
        {
            var isNew = false;
            return news.GetBool("TriggerAnimation", id, ref isNew) && isNew;
        }

        IEnumerator<Step> WaitForChild()
        {
            for (var seconds = 0f; seconds < SecondsToLookAtIt;)
            {
                yield return Step.Seconds(SecondsBetweenLooks);
                seconds = IsLookedAt(toy.Node) ? seconds + SecondsBetweenLooks : 0;
            }

            // Another one of this kind may have been quicker.
            if (!IsNew())
                yield break;
            news.SetBool("TriggerAnimation", id, false);
            showOff();
        }
    }

    private static bool IsLookedAt(Node toy) =>
        Managers.LocationManager.IsReady && Camera.Main?.WorldToViewport(toy.Position) is { Z: > 0 } place
        && place.X is > EdgeOfSight and < 1 - EdgeOfSight && place.Y is > 0 and < 1
        && toy.FindAll<Drawable>().Any(part => part.IsVisible);

    void IPointerClick.OnPointerClick(PointerEvent pointer) => SelectPart(pointer);

    protected override void OnStart()
    {
        DefaultRotation = Node.LocalAngles;
        Switch(CompleteObjects, false);
        if (IsInWorld)
            LeaveTouchesToTheWorld();
        foreach (var section in Sections)
            section.SetColor(section.DefaultColor, allowOverride: true, doDissolve: false);
        _textureSection = Sections.LastOrDefault(section => section.IsMain);
        if (ManagerDirector.Inst == null)
            return;

        _saveData = Managers.SaveManager.SaveFile?.Crafting.GetCraftableData(Id + AdditionalSaveId);
        if (_saveData != null)
        {
            Restore(_saveData);
        }
        else
        {
            foreach (var section in Sections)
                section.SetActivePart(section.CurrentPartId);
        }

        OnSetupComplete?.Invoke();
        PostSetup();
    }

    /// <summary>The last thing in its start.</summary>
    protected virtual void PostSetup() { }

    protected override void Update()
    {
        if (IsRotating && CanAutoRotate)
        {
            var seconds = Clock.DeltaSeconds;
            _pauseRotateTimer -= seconds;
            if (_pauseRotateTimer <= 0)
                Node.LocalRotation *= Angles.Turn(0, SpinDegreesPerSecond * seconds, 0);
        }

    }

    /// <summary>A part that catches a finger keeps it from the map.</summary>
    private void LeaveTouchesToTheWorld()
    {
        foreach (var part in Sections.SelectMany(section => section.Parts))
        {
            foreach (var node in part.SelectableParts.Prepend(part.PartObject))
            {
                foreach (var collider in node?.FindAll<Collider>(evenInactive: true) ?? [])
                    collider.Enabled = false;
            }
        }
    }

    private void Restore(CraftableSaveData design)
    {
        foreach (var saved in design.Sections)
        {
            if (GetSection(saved.Id) is not { } section)
                continue;
            // A part that is no longer made must not leave a hole.
            section.SetActivePart(section.GetPart(saved.PartId) != null ? saved.PartId : section.CurrentPartId);
            section.SetColor(Color.TryParse(saved.Color, out var color) ? color : section.Color,
                allowOverride: true, doDissolve: false);
        }

        if (!IsInWorld)
            return;
        SetComplete();
        if (FindDrawing() is { } drawing)
        {
            SetTexture(drawing);
            _textureSection?.SetTextureOffset(1);
        }
    }

    private Texture? FindDrawing()
    {
        if (Managers.DataHub.GetData<CraftingData>()?.GetCraftable(Id) is not { } kind)
            return null;
        var slot = Id.Replace(kind.Id, "", StringComparison.Ordinal);
        return Managers.ArtOrganizer.GetCraftableDrawingPage(kind.SaveId + slot)?.Thumb?.Texture;
    }

    private static void Switch(IEnumerable<Node?> nodes, bool isOn)
    {
        foreach (var node in nodes)
            node?.IsSwitchedOn = isOn;
    }
}

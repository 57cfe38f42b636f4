namespace Pelmora.World.Persistence;

/// <summary>A thing that gets the next of its patterns when it is touched, and keeps it.</summary>
public sealed class TextureSwappable : PersistentWorldAttribute
{
    private IReadOnlyList<Texture> _textureOptions = [];
    private int _currentTexture;

    public IReadOnlyList<Texture> AlwaysUnlockedTextures { get; set; } = [];
    public List<Renderers> Renderers { get; set; } = [];

    /// <summary>Patterns that are unlocked when it starts come after the others.</summary>
    public List<UnlockableTexture> UnlockableTextures { get; set; } = [];
    public SoundId ClickSound { get; set; }
    public Template? Effect { get; set; }
    public Vector3 EffectOffset { get; set; } = new(0, 0, -1);
    public Vector3 EffectScale { get; set; } = Vector3.One;

    public void OnClick()
    {
        if (!ClickSound.IsNone)
            Managers.SoundManager.PlaySound(ClickSound, position: Node.Position);
        if (_textureOptions.Count == 0)
            return;
        _currentTexture = (_currentTexture + 1) % _textureOptions.Count;
        WorldSaveFile?.UpdateWorldIntEntry(Id, _currentTexture);
        ShowCurrent();
        if (Effect != null)
            ShowEffect(Effect, EffectOffset).LocalScale = EffectScale;
    }

    protected override void OnStart()
    {
        base.OnStart();
        _textureOptions =
            [.. AlwaysUnlockedTextures, .. UnlockableTextures.Where(one => one.IsUnlocked()).Select(one => one.Texture)];
        _currentTexture = RestoreChoice(_currentTexture, _textureOptions.Count);
        if (WorldSaveFile != null && _textureOptions.Count > 0)
            ShowCurrent();
    }

    private void ShowCurrent() => Renderers.ForEach(renderers => renderers.SetTexture(_textureOptions[_currentTexture]));
}

/// <summary>Which materials of a model get the pattern.</summary>
public sealed class Renderers
{
    public Drawable? Renderer { get; set; }
    public IReadOnlyList<int> MaterialPositions { get; set; } = [0];
    public string TextureFieldName { get; set; } = "_MainTex";

    public void SetTexture(Texture texture)
    {
        var materials = Renderer?.OwnMaterials() ?? [];
        foreach (var position in MaterialPositions.Take(materials.Count))
            materials.ElementAtOrDefault(position)?.Set(TextureFieldName, texture);
    }
}

/// <summary>A pattern that is the gift of an event.</summary>
public sealed class UnlockableTexture
{
    public string RewardId { get; set; } = "";
    public required Texture Texture { get; set; }

    /// <summary>
    /// It is offered only between two months. December counts as the first, and a season cannot reach past November.
    /// </summary>
    public bool IsSeasonal { get; set; }
    public int StartMonthInclusive { get; set; }
    public int EndMonthExclusive { get; set; }

    public bool IsUnlocked()
    {
        var month = Managers.TimeManager.LocalNow.Month % 12;
        return SaveUtil.Events.EarnedRewardIDs.Contains(RewardId)
            && (!IsSeasonal || month >= StartMonthInclusive % 12 && month < EndMonthExclusive % 12);
    }
}

namespace Pelmora.Presentation.Fitting;

/// <summary>Keeps a part of something at its place before or behind the whole.</summary>
public sealed class SortChild : Component
{
    public int RelativeSort { get; set; }

    public void UpdateSort(int baseSort) => Node.Find<Drawable>()?.Order = baseSort + RelativeSort;
}

namespace Pelmora.Activities.Learning.Shapes;

/// <summary>Draws what is asked for next, and what lies beside it to choose from.</summary>
/// <param name="colors">at least one</param>
public sealed class ShapeDealer(Chance chance, IReadOnlyList<Color> colors, IReadOnlyList<ShapesType> decoys)
{
    private static readonly ShapesType[] AllShapes = Enum.GetValues<ShapesType>();

    private List<Color> _unusedColors = [.. colors];
    private List<ShapesType> _requiredShapes = [];

    public bool IsAllCollected => _requiredShapes.Count == 0;

    /// <summary>A toy with a decoy in it could never be finished.</summary>
    public bool CanAskFor(IReadOnlyList<ShapesType> shapes) => shapes.Count > 0 && !shapes.Any(decoys.Contains);

    public void BeginObject(IEnumerable<ShapesType> requiredShapes)
    {
        _requiredShapes = [.. requiredShapes];
        ResetColorList();
    }

    public void Collect(ShapesType shape) => _requiredShapes.Remove(shape);

    /// <summary>A shape that is still missing, in a colour that this toy has not had yet.</summary>
    public ShapeColorSetting DrawRequest() =>
        new(GetRandomShape(objRequired: true, allowDecoy: false), GetRandomColor(unused: true, removeUsedColor: true));

    /// <summary>
    /// The request itself among others, no two alike. There are fewer than wanted when shapes or colours run out.
    /// </summary>
    public List<ShapeColorSetting> DrawChoices(ShapeColorSetting request, int count, int sameShapePercent)
    {
        var areSameShape = MathUtils.RandomChance(sameShapePercent, chance) && colors.Distinct().Count() >= count;
        List<ShapeColorSetting> choices = [request];
        while (choices.Count < Math.Min(count, AllShapes.Length))
        {
            choices.Add(areSameShape
                ? new(request.Shape, DrawColorOtherThan(choices.ConvertAll(choice => choice.Color)))
                : new(
                    GetRandomShape(objRequired: false, allowDecoy: true, choices.ConvertAll(choice => choice.Shape)),
                    GetRandomColor(unused: true, removeUsedColor: false)));
        }

        chance.Shuffle(choices);
        return choices;
    }

    private void ResetColorList() => _unusedColors = [.. colors];

    private ShapesType GetRandomShape(bool objRequired, bool allowDecoy, IReadOnlyList<ShapesType>? ignoreShapes = null)
    {
        IEnumerable<ShapesType> candidates = objRequired ? _requiredShapes : AllShapes;
        return chance.Pick([.. candidates.Except(ignoreShapes ?? []).Except(allowDecoy ? [] : decoys)]);
    }

    private Color GetRandomColor(bool unused, bool removeUsedColor)
    {
        if (!unused || _unusedColors.Count == 0)
            return chance.Pick(colors);
        var color = chance.Pick(_unusedColors);
        if (removeUsedColor)
            _unusedColors.Remove(color);
        return color;
    }

    private Color DrawColorOtherThan(List<Color> taken) =>
        chance.Pick(_unusedColors.Except(taken).ToList() is { Count: > 0 } unused ? unused : [.. colors.Except(taken)]);
}

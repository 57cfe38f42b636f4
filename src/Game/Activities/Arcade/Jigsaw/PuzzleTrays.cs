namespace Pelmora.Activities.Arcade.Jigsaw;

/// <summary>
/// Where loose pieces lie around the board: a fifth on the left, a fifth above, two fifths below and the rest on the right.
/// </summary>
public sealed record PuzzleTrays(Vector3 Left, Vector3 Top, Vector3 Bottom, Vector3 Right, Vector2 Spacing)
{
    public IEnumerable<Vector3> Places(int pieces)
    {
        var (fifth, twoFifths) = ((int)MathF.Round(0.2f * pieces), (int)MathF.Round(0.4f * pieces));
        var (down, across) = (new Vector3(0, -Spacing.Y, 0), new Vector3(Spacing.X, 0, 0));
        return
        [
            .. Row(Left, down, fifth, fifth / 2),
            .. Row(Top, across, fifth, fifth / 2),
            .. Row(Bottom, across, twoFifths, twoFifths / 2),
            .. Row(Right, down, pieces - 2 * fifth - twoFifths, fifth / 2),
        ];
    }

    private static IEnumerable<Vector3> Row(Vector3 anchor, Vector3 step, int count, int beforeAnchor) =>
        Enumerable.Range(-beforeAnchor, count).Select(steps => anchor + step * steps);
}

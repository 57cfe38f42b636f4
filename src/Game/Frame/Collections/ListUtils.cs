namespace Pelmora.Frame.Collections;

public static class ListUtils
{
    /// <summary>Every order is as likely as any other.</summary>
    public static void Shuffle<T>(this IList<T> list) => App.Current.Get<Chance>().Shuffle(list);
}

using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;
using Pelmora.Engine.Values;
using Pelmora.Parents.Page;
using Pelmora.Parents.Page.Modules;

namespace Pelmora.Tests.Parents;

/// <summary>The page for grown-ups, in the whole game.</summary>
public sealed class ParentPageTests
{
    private HeadlessGame _game = null!;

    private static ParentPage_Ctrl Page => Managers.DialogManager.GetDialog<ParentPage_Ctrl>("ParentPageDialog")!;

    [TearDown]
    public void Close() => _game.Dispose();

    [TestCase(1024, 768)]
    [TestCase(1680, 720)]
    public void InEveryLanguageAllWordsHaveTheirRoom(int width, int height)
    {
        Open(width, height);
        var faults = new List<string>();
        foreach (var isUnfolded in new[] { false, true })
        {
            if (isUnfolded)
                Unfold();
            foreach (var locale in Managers.LocalizationManager.SupportedLocals)
            {
                Managers.LocalizationManager.SetLocale(locale);
                _game.Step(4);
                faults.AddRange(FaultsOfWords().Select(fault => $"{locale}{(isUnfolded ? ", unfolded" : "")}: {fault}"));
            }
        }

        Assert.That(faults.Distinct(), Is.Empty, () => string.Join('\n', faults.Distinct()));
    }

    private static void Unfold()
    {
        foreach (var question in Page.Node.FindAll<ParentExpandableModule>())
            question.ToggleOpen();
        var answers = Page.Node.FindAll<ParentModuleFAQCtrl>().Single();
        for (var i = 0; i < answers.Sections.Count; i++)
            answers.OpenCloseSection(i);
    }

    /// <summary>Words that are cut, stand on others, or hang out of their column.</summary>
    private static IEnumerable<string> FaultsOfWords()
    {
        var texts = Page.Node.FindAll<Text>().Where(text => text.Characters.Length > 0).Select(text => (Text: text, Area: AreaOf(text.Node, text.WordArea))).ToArray();
        foreach (var (text, area) in texts)
        {
            var column = text.Node.FindInParents<ParentPanelModule>()?.PanelRect ?? text.Node.FindInParents<ParentTopicButton>()?.Node ?? Page.Content;
            if (!Holds(AreaOf(column, column.UseBox().Rect), area))
                yield return $"'{text.Characters}' hangs out of its column";
            if (!text.Wraps && text.WordArea.Width > text.Node.UseBox().Size.X + 1)
                yield return $"'{text.Characters}' is too long for its line";
            if (text.SmallestSize > 0 && text.WordArea.Height > text.Node.UseBox().Size.Y + 1)
                yield return $"'{text.Characters}' is too high for its place";
            foreach (var (other, otherArea) in texts)
            {
                if (text != other && string.CompareOrdinal(text.Node.Path, other.Node.Path) <= 0 && Overlap(area, otherArea))
                    yield return $"'{text.Characters}' and '{other.Characters}' stand on each other";
            }
        }
    }

    private static Rect AreaOf(Node node, Rect rect)
    {
        var (low, high) = (node.ToWorld(new(rect.Min, 0)), node.ToWorld(new(rect.Max, 0)));
        return Rect.Between(new(low.X, low.Y), new(high.X, high.Y));
    }

    private static bool Holds(Rect outer, Rect inner) =>
        inner.Min.X >= outer.Min.X - 1 && inner.Max.X <= outer.Max.X + 1 && inner.Min.Y >= outer.Min.Y - 1 && inner.Max.Y <= outer.Max.Y + 1;

    private static bool Overlap(Rect one, Rect other)
    {
        var size = Vector2.Min(one.Max, other.Max) - Vector2.Max(one.Min, other.Min);
        return size is { X: > 2, Y: > 2 };
    }

    private void Open(int width = 1280, int height = 800)
    {
        _game = new(width, height);
        _game.Start();
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true });
        _game.Advance(1);
        _game.Tap("GrownUpsBeside");
        _game.AnswerGate();
        _game.Until(() => Page is { IsEntered: true }, 2);
    }
}

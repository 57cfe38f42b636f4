/*
 * Shows one name as a picture and reports taps on it. A tap does not mark the option itself: it
 * goes to the callback from Initialize, and the owner then calls SetIsSelected on its options, so
 * that one choice clears the other marks.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Pets.Names;

/// <summary>One of the names to choose from.</summary>
public sealed class PetNameOption : Component
{
    private const float ChosenAlpha = 0.2f;

    private Action<PetName>? _onSelected;

    public required Text Text { get; set; }
    public required Image SelectedBackground { get; set; }

    /// <summary>The pale background alone is too little for a child to find among so many.</summary>
    public required Node SelectedMark { get; set; }
    public required PopIn PopInAnimation { get; set; }
    public PetName PetName { get; private set; }

    public void Initialize(PetName name, Action<PetName>? onSelected)
    {
        (PetName, _onSelected) = (name, onSelected);
        SetBackground(0);
        // Having no name gets a picture here too, so that it can be seen and tapped.
        Text.Content = name.AsRichText(Color.White, emptyStringIfNone: false);
    }

    public void SetIsSelected(bool isSelected)
    {
        SetBackground(isSelected ? ChosenAlpha : 0);
        SelectedMark.IsSwitchedOn = isSelected;
        if (isSelected)
            PopInAnimation.Pop();
    }

    public void OnTapped() => _onSelected?.Invoke(PetName);

    /// <summary>
    /// Replaces the opacity alone; the background keeps its tint.
    /// </summary>
    private void SetBackground(float alpha) => SelectedBackground.Color = SelectedBackground.Color.WithAlpha(alpha);
}

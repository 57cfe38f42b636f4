namespace Pelmora.Frame.Locations;

/// <summary>The dialog "NavigationDialog", which leads out of a location.</summary>
public interface INavigationBar
{
    bool BackBlocked { get; set; }

    void SetUp(string location, NavigationButtonType style);
    void SetStyle(NavigationButtonType style);
}

namespace Pelmora.Activities.Learning.Letters;

/// <summary>
/// Hides the characters of a word among others. Those beside them come from pairs that hardly any word has, so that the tiles
/// spell nothing by accident.
/// </summary>
public sealed class TileMixer(bool isMath, Chance chance)
{
    // Pairs are drawn by their place, so one that stands here twice comes twice as often.
    private const string WordFillCombos =
        "bx,cj,cv,cx,dx,fq,fx,gq,gx,hx,jc,jf,jg,jq,js,jv,jw,jx,jz,kq,kx,mx,px,pz,qb,qc,qd,qf,qg,qh,qj,qk,ql,qm,qn,qp,qs,qt,qv,qw,"
        + "qx,qy,qz,sx,vb,vf,vh,vj,vm,vp,vq,vt,vw,vx,wx,xj,xx,zj,zq,zx,bq,bz,cf,cj,cv,cx,fq,fv,fx,fz,gq,gv,gx,hx,hz,jb,jd,jf,jg,jh,"
        + "jl,jm,jp,jq,jr,js,jt,jv,jw,jx,jy,jz,kq,kx,kz,mx,mz,pq,pv,px,qb,qc,qd,qf,qg,qh,qj,qk,ql,qm,qn,qp,qq,qv,qw,qx,qy,qz,sx,tq,"
        + "vb,vf,vh,vj,vk,vm,vp,vq,vw,vx,wq,wv,wx,xd,xj,xk,xr,xz,yq,yy,zf,zr,zx";

    private const string NumberFillCombos =
        "01,02,03,04,05,06,07,08,09,12,13,14,15,16,17,18,19,23,24,25,26,27,28,29,34,35,36,37,38,39,45,46,47,48,49,56,57,58,59,67,"
        + "68,69,78,79,89";

    private const char Gap = '\0';

    private readonly string[] _fillCombosList = (isMath ? NumberFillCombos : WordFillCombos).ToUpperInvariant().Split(',');

    /// <summary>The characters of all tiles, in their order.</summary>
    /// <param name="needed">those that the child has to place, in upper case</param>
    public string ShuffleWord(string needed, int tileCount)
    {
        var tiles = needed.PadRight(tileCount, Gap).ToCharArray();
        chance.Shuffle(tiles);
        for (var i = 0; i < tiles.Length; i++)
        {
            if (tiles[i] != Gap)
                continue;
            if (i == tiles.Length - 1)
                tiles[i] = GetComboLetterMatch(tiles.ElementAtOrDefault(i - 1), isBeforeGap: true, tiles);
            else if (tiles[i + 1] != Gap)
                tiles[i] = GetComboLetterMatch(tiles[i + 1], isBeforeGap: false, tiles);
            else
                PickUnusedPair(tiles).CopyTo(tiles.AsSpan(i));
        }

        return new(tiles);
    }

    private char GetComboLetterMatch(char neighbour, bool isBeforeGap, char[] tiles)
    {
        var (known, wanted) = isBeforeGap ? (0, 1) : (1, 0);
        var candidates = _fillCombosList.Where(pair => pair[known] == neighbour && !tiles.Contains(pair[wanted])).ToArray();
        return candidates.Length > 0
            ? chance.Pick(candidates)[wanted]
            : chance.Pick(_fillCombosList)[chance.Range(0, 100) <= 50 ? 0 : 1];
    }

    /// <summary>When every pair has a character that is there already, any two that are not; in the end, any pair.</summary>
    private string PickUnusedPair(char[] tiles)
    {
        if (_fillCombosList.Where(pair => !pair.Any(tiles.Contains)).ToArray() is [_, ..] pairs)
            return chance.Pick(pairs);
        var unused = _fillCombosList.SelectMany(pair => pair).Except(tiles).ToArray();
        chance.Shuffle(unused);
        return unused.Length >= 2 ? new(unused, 0, 2) : chance.Pick(_fillCombosList);
    }
}
